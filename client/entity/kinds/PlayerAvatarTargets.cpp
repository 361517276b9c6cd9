// Target selection of the local player: chosen by hand, the next enemy, a nearby creature or an attacker.
#include "client/entity/casts/SkillCondition.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/PlayerInput.h"
#include "client/entity/world/EntityManager.h"
#include "engine/math/Random.h"

namespace client {

// ---- current target

void PlayerAvatar::SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage) {
    if (!WeakPtrUtils::IsValid(value)) value = CreaturePtr::emptyptr();
    const std::shared_ptr<CreaturePtr> before = CurrentTargetPtr();
    const auto* target = dynamic_cast<const Creature*>(value->rawObject());
    if (value == before || (target && !target->IsSelectable())) return;
    PlayerAvatarBase::SetCurrentTargetPtr(value, true);
    const int64_t handle = value->handle();
    if (lastAttackedTargetHandle > 0 && lastAttackedTargetHandle != handle) lastAttackedTargetHandle = 0;
    PlayerAvatarControl::SwapSelectionEffect(*before, *value);
    if (postMessage) PlayerInput::OnSelectTarget(handle);
}

void PlayerAvatar::OnEntityUnselectable(const MsgDispatcher::Parms& parms) {
    const Creature* target = CurrentTarget();
    const auto* lost = parms.empty() ? nullptr : dynamic_cast<const Creature*>(parms[0].As<Component*>());
    if (target && lost && lost->handle() == target->handle()) SetCurrentTarget(nullptr, true);
}

// ---- preferred target, chosen by the user

void PlayerAvatar::SetPreferredTarget(Creature* creature) {
    _mPreferredTarget = creature ? creature->creaturePtr() : CreaturePtr::emptyptr();
}

Creature* PlayerAvatar::GetPreferredTarget() {
    auto* target = _mPreferredTarget->IsVaild() ? dynamic_cast<Creature*>(_mPreferredTarget->rawObject()) : nullptr;
    const bool isKept = target && !target->IsDead() && target->IsSelectable() &&
                        Distance(GetPosition3D(), target->GetPosition3D()) <= AutoDeselectEnemyRange;
    if (isKept) return target;
    SetPreferredTarget(nullptr);
    return nullptr;
}

void PlayerAvatar::ClearTargetAll() {
    SetCurrentTarget(nullptr, true);
    SetPreferredTarget(nullptr);
}
void PlayerAvatar::SetTargetAll(int64_t handle, bool postMessage) {
    SetCurrentTarget(handle, postMessage);
    if (Creature* target = CurrentTarget()) SetPreferredTarget(target);
}

// ---- attackers

// Records which player attacked the local player, directly or by a pet. Monsters aren't recorded.
static void RememberAttackOfPlayer(Creature& attacker, Creature& player) {
    Creature* owner = attacker.IsEntityOf(TYPE_OTHER_PLAYER) ? &attacker : nullptr;
    if (attacker.IsEntityOf(TYPE_PET)) attacker.FindOwner(owner);
    if (!owner) return;
    owner->SetAttackTarget(player);
    MsgDispatcher::SendMessage(GlobalEventType::MAIN_PLAYER_ATTACKED,
                               {attacker.entityType(), std::to_string(owner->handle())});
}

// Targets the attacker if the player has no target, and records attacks by other players.
void PlayerAvatar::OnHurtBy(Creature& attacker, Creature& player) {
    if (attacker.IsSelectable() && !player.CurrentTarget()) player.SetCurrentTarget(&attacker, true);
    RememberAttackOfPlayer(attacker, player);
}

// ---- searching nearby creatures

bool PlayerAvatar::MonsterBossFilter(const Creature& creature) {
    const auto* monster = dynamic_cast<const Monster*>(&creature);
    return monster && monster->typeconfig() && monster->typeconfig()->type >= EntityDefines::MONSTER_TYPE_BOSS;
}

// Searches in the shape that was set on actorEasyCollider2D(). Returns the first result or null, and keeps all results
// in mTargets.
Creature* PlayerAvatar::Search(ColliderType shape, int mask, CollideSort sort, int most) {
    CollideFilterCondition filter = SkillCondition::GetCollideFilterCondition(*this, mask, true, true, 0, -1);
    mTargets.clear();
    actorEasyCollider2D().DoCollide(shape, filter, sort, mTargets, most);
    return mTargets.empty() ? nullptr : mTargets[0].entity;
}

Creature* PlayerAvatar::Pick(ColliderType shape, int mask, bool random) {
    Creature* nearest = Search(shape, mask, CollideSort::Distance, -1);
    if (!nearest) SetCurrentTarget(nullptr, true);
    return nearest && random ? mTargets[size_t(Random::Shared().Range(0, int(mTargets.size())))].entity : nearest;
}

Creature* PlayerAvatar::DetectSceneObjectInRect(int mask, float width, float height, bool random, bool settarget) {
    actorEasyCollider2D().SetRectangleForward(GetPosition3D(), width != 0 ? width : AutoSelectEnemyRange,
                                              height != 0 ? height : AutoSelectEnemyRange);
    Creature* found = Pick(ColliderType::eRect, mask, random);
    if (found && settarget) SetCurrentTarget(found, true);
    return found;
}

Creature* PlayerAvatar::DetectSceneObjectInRange(int mask, bool random, bool settarget, const EntityFilter& filter) {
    actorEasyCollider2D().SetCircleCollider(GetPosition3D(), AutoSelectEnemyRange);
    Creature* found = Pick(ColliderType::eCircle, mask, random);
    if (!found) return nullptr;
    auto wanted = std::find_if(mTargets.begin(), mTargets.end(),
                               [&](const CollideInfo& each) { return filter && filter(*each.entity); });
    if (wanted != mTargets.end()) found = wanted->entity;
    if (settarget) SetCurrentTarget(found, true);
    return found;
}
int64_t PlayerAvatar::DetectEntityInRange(int mask, bool random, bool settarget, const EntityFilter& filter) {
    const Creature* found = DetectSceneObjectInRange(mask, random, settarget, filter);
    return found ? found->handle() : 0;
}

int64_t PlayerAvatar::SelectRandomTarget(bool random, int mask) {
    if (IsRunningMainCommand() || HasAIModuleRunning() >= 0 || IsNetworkStateBattle() || GetPreferredTarget()) return 0;
    if (mask != 0) return DetectEntityInRange(mask, random, true, nullptr);
    return DetectEntityInRange(CheckEntityInRangeTypo, random, true, MonsterBossFilter);
}

int64_t PlayerAvatar::ChangeTargetRandomly(bool random, float width, float height, int mask) {
    const EntityFilter filter = mask == 0 ? MonsterBossFilter : EntityFilter();
    if (mask == 0) mask = CheckEntityInRangeTypo;
    const Ref<Creature> before = GetPreferredTarget();
    auto mayTake = [&](bool may) {
        if (before) before->SetSelectable(eIsSelectable::eSelectableWithPlayerRandomTarget, may, false);
    };
    mayTake(false);
    Creature* found = DetectSceneObjectInRect(mask, width, height, random, false);
    if (!found) found = DetectSceneObjectInRange(mask, random, false, filter);
    mayTake(true);
    if (!found) return 0;
    SetCurrentTarget(found, true);
    SetPreferredTarget(found);
    return found->handle();
}

bool PlayerAvatar::TargetNextEnemy(int targetMaxCount, int sortType) {
    const int mask = EntityDefines::GetEntityEnemyCamp(campValue());
    actorEasyCollider2D().SetCircleCollider(GetPosition3D(), AverageAwareRange);
    if (mask == 0 || !Search(ColliderType::eCircle, mask, CollideSort(sortType), targetMaxCount)) return false;
    auto now = std::find_if(mTargets.begin(), mTargets.end(),
                            [&](const CollideInfo& each) { return each.entity == CurrentTarget(); });
    const bool hasNext = now != mTargets.end() && now + 1 != mTargets.end();
    Creature* next = hasNext ? (now + 1)->entity : mTargets[0].entity;
    SetCurrentTarget(next, true);
    SetPreferredTarget(next);
    mAILockMode = 1;
    return true;
}

bool PlayerAvatar::AwareTargetsInRange(const skillconfig& skill) {
    const int mask = (skill.isHarmSkill ? EntityDefines::GetEntityEnemyCamp(campValue()) : 0) |
                     (skill.isHealSkill ? EntityDefines::GetEntityFriendlyCamp(campValue()) : 0);
    actorEasyCollider2D().SetCircleCollider(GetPosition3D(), AverageAwareRange);
    Creature* found = mask != 0 ? Search(ColliderType::eCircle, mask, CollideSort::Distance, -1) : nullptr;
    if (found) SetCurrentTarget(found, true);
    return found;
}

// ---- queries

int64_t PlayerAvatar::FirstInRange(float radius, bool checkSelectable,
                                   const std::function<bool(const Creature&)>& counts) const {
    const EntityManager* world = EntityManager::Instance();
    if (!world) return 0;
    for (const auto& [handle, creature] : world->entities())
        if (creature && creature.get() != this && counts(*creature) && !creature->IsDead() &&
            (!checkSelectable || creature->IsSelectable()) && Distance2D(*creature) < radius)
            return creature->entityID();
    return 0;
}

int64_t PlayerAvatar::HasEnemyInRange(int collider2DFlag, float radius, bool checkSelectable) const {
    return FirstInRange(radius <= 0 ? AverageAwareRange + radius : radius, checkSelectable,
                        [=](const Creature& each) { return each.IsCollider2DLogicFlag(collider2DFlag); });
}
int64_t PlayerAvatar::HasSpecifiedEntityInRange(int collider2DFlag, const std::vector<int64_t>& ids, float radius,
                                                bool checkSelectable) const {
    return FirstInRange(radius <= 0 ? AverageAwareRange : radius, checkSelectable, [&](const Creature& each) {
        return each.IsCollider2DLogicFlag(collider2DFlag) && each.entityID() != entityID() &&
               std::find(ids.begin(), ids.end(), each.entityID()) != ids.end();
    });
}

}  // namespace client
