// The ring under the player's target, and the marker where he walks to.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/ground/GridMap.h"

namespace client {
namespace {

// One for each type, made on first use. At most one shows.
std::map<int, Ref<EntitySelector>> rings;
Ref<EntitySelector> ring;  // the one in use
Ref<RefHolderParticle> gotoMarker;

// Gives null both for a pointer that is no longer valid and for an object that isn't a Creature,
// so callers need only one test.
Creature* CreatureOf(const CreaturePtr& pointer) {
    return pointer.IsVaild() ? dynamic_cast<Creature*>(pointer.rawObject()) : nullptr;
}

// Types count from 1 but the templates from 0, so type 1 takes effect 0. If no ring could be made,
// the map keeps an empty entry and the next call tries again.
EntitySelector* RingOfType(int type) {
    Ref<EntitySelector>& made = rings[type];
    EntityStaticPrefabs* templates = EntityStaticPrefabs::Instance();
    if (!made && templates) made = templates->CreateSelectEffect(type - 1);
    return made.get();
}

}  // namespace

// ---- his target

void PlayerAvatarControl::OnSelectTarget(Creature* creature) {
    const Ref<PlayerAvatar> player = dynamic_cast<PlayerAvatar*>(playerAvatar());
    const Ref<Creature> target = creature;
    if (player) player->SetCurrentTarget(creature, true);
    // Tested again, and the target below is read from its Ref, so that nothing relies on either
    // having outlived SetCurrentTarget.
    if (!player) return;
    player->SetPreferredTarget(target.get());
    player->mAILockMode = creature ? 1 : 0;
}

void PlayerAvatarControl::OnEntityDead(const Creature& creature) {
    auto* player = dynamic_cast<Creature*>(playerAvatar());
    if (player && player->CurrentTarget() == &creature) player->SetCurrentTarget(nullptr, true);
}

// ---- the ring

void PlayerAvatarControl::SpawnCurrentSelectEffect(Creature& creature) {
    constexpr float smallest = 0.1f;
    const float scale = creature.m_SelectionScale;
    // Written as a negation so that NaN is refused too: 0.05 gives no ring, 0.1 does. Callers
    // clear the old ring first, because an early return leaves `ring` as it was.
    if (!(scale >= smallest) || creature.SelectEffectType < 1) return;
    ring = RingOfType(creature.SelectEffectType);
    if (!ring) return;
    ring->transform().SetLocalScale({scale, 1, scale});
    ring->SetTarget(creature.creaturePtr());
}

// It goes on to live at the world's root, whoever carried it.
void PlayerAvatarControl::ClearCurrentSelectEffect() {
    if (!ring) return;
    if (Transform* root = EntityManager::Root()) ring->transform().SetParent(root, Placement::World);
    ring->ClearTarget();
    // Only the reference is dropped; the object stays in `rings` for the next target of its type.
    ring = nullptr;
}

// The ring moves before the callbacks run, so IsSelected already answers for the new target inside
// OnDeselected and OnSelected.
void PlayerAvatarControl::SwapSelectionEffect(const CreaturePtr& before, const CreaturePtr& now) {
    const Ref<Creature> left = CreatureOf(before), chosen = CreatureOf(now);
    ClearCurrentSelectEffect();
    if (chosen) SpawnCurrentSelectEffect(*chosen);
    if (left) left->OnDeselected();
    if (chosen) chosen->OnSelected();
}

// Applies the creature's present scale and ring type without calling OnDeselected or OnSelected.
void PlayerAvatarControl::ReSelect(Creature& creature) {
    ClearCurrentSelectEffect();
    SpawnCurrentSelectEffect(creature);
}
// Asks the ring, not the player's target: a target whose scale is too small for a ring counts as
// not selected.
bool PlayerAvatarControl::IsSelected(const Creature& creature) {
    return ring && ring->enabled() && ring->IsTarget(creature);
}

// ---- where he walks to

void PlayerAvatarControl::PlayGotoEffect(const Vec3& point) {
    EntityStaticPrefabs* templates = EntityStaticPrefabs::Instance();
    if (!gotoMarker && templates) gotoMarker = templates->CreateGotoEffect();
    if (!gotoMarker) return;
    constexpr float aboveGround = 0.2f;
    Transform& marker = gotoMarker->transform();
    marker.SetParent(EntityManager::Root(), Placement::Local);
    Vec3 normal;
    GridMap::Instance().DetectGroundNormal(point, normal);
    // Raised along the normal, not straight up: on level ground a height of 10 becomes 10.2, while
    // on a slope the marker also shifts sideways.
    marker.SetPosition(point + normal * aboveGround);
    // The turn starts from the marker's present up direction, so a tilt left from the previous
    // walk is corrected, not added to.
    marker.SetRotation(Quat::FromTo(marker.up(), normal) * marker.rotation());
    gotoMarker->Wakeup(-1);
}
void PlayerAvatarControl::StopGotoEffect() {
    constexpr float fade = 0.2f;
    if (gotoMarker) gotoMarker->DelayGotoSleep(fade);
}
void PlayerAvatarControl::DestroyGotoEffect() {
    if (gotoMarker) Destroy(gotoMarker->sceneObject());
    gotoMarker = nullptr;
}

}  // namespace client
