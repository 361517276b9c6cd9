// The player's target: selecting and clearing it by hand, and the selection ring below it, which differs for enemies,
// friends and others.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityManager.h"

namespace client {

// ---- selection by the user

void PlayerAvatarControl::OnSelectTarget(Creature* creature) {
    const Ref<PlayerAvatar> player = PlayerAvatar::Instance();
    const Ref<Creature> target = creature;
    if (player) player->SetCurrentTarget(creature, true);
    if (!player) return;
    player->SetPreferredTarget(target.get());
    player->mAILockMode = creature ? 1 : 0;
}

// Tapping another place clears the target; steering with the joystick keeps it.
void PlayerAvatarControl::LetGoByTap() {
    if (!IsJoyMove()) OnSelectTarget(nullptr);
}

void PlayerAvatarControl::OnEntityDead(const Creature& creature) {
    Creature* player = EntityManager::MainPlayer();
    if (player && player->CurrentTarget() == &creature) player->SetCurrentTarget(nullptr, true);
}

// ---- selection ring

namespace {

// One ring for each type, created on first use. At most one is visible.
std::map<int, Ref<EntitySelector>> rings;
Ref<EntitySelector> ring;  // the visible ring

Creature* CreatureOf(const CreaturePtr& pointer) {
    return pointer.IsVaild() ? dynamic_cast<Creature*>(pointer.rawObject()) : nullptr;
}

EntitySelector* RingOfType(int type) {
    Ref<EntitySelector>& made = rings[type];
    EntityStaticPrefabs* templates = EntityStaticPrefabs::Instance();
    if (!made && templates) made = templates->CreateSelectEffect(type - 1);
    return made.get();
}

}  // namespace

void PlayerAvatarControl::SpawnCurrentSelectEffect(Creature& creature) {
    constexpr float smallest = 0.1f;
    const float scale = creature.m_SelectionScale;
    if (!(scale >= smallest) || creature.SelectEffectType < 1) return;
    ring = RingOfType(creature.SelectEffectType);
    if (!ring) return;
    ring->transform().SetLocalScale({scale, 1, scale});
    ring->SetTarget(creature.creaturePtr());
}

// The ring is moved back to the world's root, so that it outlives the creature that carried it.
void PlayerAvatarControl::ClearCurrentSelectEffect() {
    if (!ring) return;
    if (Transform* root = EntityManager::Root()) ring->transform().SetParent(root, Placement::World);
    ring->ClearTarget();
    ring = nullptr;
}

void PlayerAvatarControl::SwapSelectionEffect(const CreaturePtr& before, const CreaturePtr& now) {
    const Ref<Creature> left = CreatureOf(before), chosen = CreatureOf(now);
    ClearCurrentSelectEffect();
    if (chosen) SpawnCurrentSelectEffect(*chosen);
    if (left) left->OnDeselected();
    if (chosen) chosen->OnSelected();
}

void PlayerAvatarControl::ReSelect(Creature& creature) {
    ClearCurrentSelectEffect();
    SpawnCurrentSelectEffect(creature);
}

bool PlayerAvatarControl::IsSelected(const Creature& creature) {
    return ring && ring->enabled() && ring->IsTarget(creature);
}

}  // namespace client
