/*
 * Keeps a creature's target, camp, conditions, last hits and position, and answers questions about
 * its running commands. Targets come in as handles, are looked up in the entity world and end up
 * as a shared CreaturePtr, with an empty one standing for no target. State bits enter through
 * OnStateChange, which turns them into flags that later steps read, such as the hit reaction in
 * OnRecvDamage. Many queries only look for a module and fall back to a neutral answer, while
 * changes go through the module's accessor. Positions and speeds from the record are in
 * centimetres and are converted to metres here.
 */
#include "client/entity/creature/CreatureCore.h"

#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/commands/CommandModule.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/modules/StateModule.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/EntityMoveExtend.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/live/MapManager.h"
#include "engine/core/Time.h"

namespace client {

// ---- target and owner

Creature* CreatureCore::CurrentTarget() const {
    // CurrentTargetPtr() is followed without a check, so it must not be null; SetCurrentTargetPtr
    // keeps to this by storing emptyptr() instead. The cast gives null both for an empty pointer
    // and for an object that isn't a Creature.
    return dynamic_cast<Creature*>(CurrentTargetPtr()->rawObject());
}

void CreatureCore::SetCurrentTarget(int64_t handle, bool postMessage) {
    Creature* target = nullptr;
    // The target stays null for handle 0 or without a world, and the call then clears the current
    // target instead of leaving the old one.
    if (handle != 0 && entityWorld()) entityWorld()->FindEntity(handle, target);
    SetCurrentTarget(target, postMessage);
}
void CreatureCore::SetCurrentTarget(Creature* creature, bool postMessage) {
    SetCurrentTargetPtr(creature ? creature->creaturePtr() : CreaturePtr::emptyptr(), postMessage);
}
void CreatureCore::SetCurrentTargetPtr(std::shared_ptr<CreaturePtr> value, bool postMessage) {
    // A pointer that is no longer valid is swapped for the empty one, so m_CurrentTarget isn't
    // left null by a caller. Both other overloads end here.
    m_CurrentTarget = WeakPtrUtils::IsValid(value) ? std::move(value) : CreaturePtr::emptyptr();
}

bool CreatureCore::FindOwner(Creature*& ownerCreature) const {
    // Cleared first, so that a caller who ignores the result doesn't go on with an older creature.
    ownerCreature = nullptr;
    const int64_t owner = EntityAttr() ? EntityAttr()->owner() : 0;
    // A creature that has no world of its own yet is looked up in the EntityManager instead, which
    // may be missing too.
    const IEntityWorld* world = entityWorld() ? entityWorld() : EntityManager::Instance();
    return owner != 0 && world && world->FindEntity(owner, ownerCreature);
}

void CreatureCore::SetCampValue(int val) {
    m_CampValue = val;
    // The camp and the entity type share one set of bits: camp value 1 and type 3 give 1 | 8 = 9.
    SetCollider2DFlag(val | ShiftLeft(1, entityType()));
    const ICreature* player = LocalPlayer::creature();
    // Friend and enemy are judged from the local player's side. Without one, the camp and the
    // collider flag are set, but ring and overhead display stay as they are.
    if (!player) return;
    ChooseRing(*player);
    RefreshHUDCondition();
}
void CreatureCore::ChooseRing(const ICreature& player) {
    constexpr int enemy = 1, friendly = 2, other = 3;
    // Friendly is tested first and wins should both answers be yes; other is left for creatures
    // that are neither.
    SelectEffectType = player.IsFriendly(*this) ? friendly : player.IsEnemy(*this) ? enemy : other;
    // A creature that is already selected is selected again, so that the new ring type takes
    // effect at once.
    if (PlayerAvatarControl::IsSelected(self())) PlayerAvatarControl::ReSelect(self());
}
void CreatureCore::RefreshHUDCondition() {
    HUDCanvasConditionConfig::Mark(self());
}

// ---- conditions

void CreatureCore::SetAbnormalCondition(uint32_t condition, bool v, bool shootEvent) {
    stateModule()->SetAbnormalCondition(condition, v, shootEvent);
}
bool CreatureCore::GetAbnormalCondition(uint32_t condition) const {
    const StateModule* state = FindModule<StateModule>();
    return state && state->GetAbnormalCondition(condition);
}
uint32_t CreatureCore::CheckAbnormalCondition(uint32_t flag) const {
    const StateModule* state = FindModule<StateModule>();
    return state ? state->CheckAbnormalCondition(flag) : 0;
}
int CreatureCore::logicState() {
    return stateModule()->logicState();
}
void CreatureCore::SetLogicState(int state) {
    stateModule()->SetLogicState(state);
}

void CreatureCore::OnStateChange(int new_value, int old_value) {
    const bool restats = new_value & eEntityState::esBeYingzhi, kickable = new_value & eEntityState::esBeKickOut;
    // The setters are called only on a real change, so repeating the same state doesn't set the
    // flags again.
    if (restats != IsRestats()) SetIsRestats(restats);
    if (kickable != IsKickable()) SetIsKickable(kickable);
    // Set before the calls below, so that whatever they reach already sees the new stealth state.
    m_IsStealth = new_value & eEntityState::esStateHide;
    // The exclusive or keeps the bits that differ, so changes to other bits don't flush. If the
    // stealth bit were 4, going from 5 to 1 would give 4 and flush, while going from 5 to 4 would
    // give 1 and not.
    if ((new_value ^ old_value) & eEntityState::esStateHide) self().FlushStealthState();
    // Apply the buffs that were added during stealth.
    if (!m_IsStealth && old_value & eEntityState::esStateHide) self().buffs().RevisitBuffer();
    // The config comes last, when the creature's own flags already match new_value.
    if (EntityConfig* config = EntityDefines::entityConfig()) config->OnEntityStateChange(self(), new_value, old_value);
}

void CreatureCore::OnRecvDamage(int damage) {
    MovableSceneObject::OnRecvDamage(damage);
    // Damage leads to a hit reaction only while the restats flag is set, which OnStateChange
    // derives from esBeYingzhi.
    if (IsRestats()) self().CommandHitReact(false);
}

// ---- hits

void CreatureCore::SetLastSkillUseOnMe(int64_t caster, int skillID, int actionID, float x, float z) {
    m_LastSkillUseOnMe = {caster, skillID, actionID, x, z, Time::exactTime()};
}
const SkillRecord* CreatureCore::LastSkillUseOnMe() const {
    // Skill 0 stands for no hit. A hit recorded at 10.0 is still returned at 11.0, but no longer
    // at 11.5. The pointer leads to the member itself, so the next SetLastSkillUseOnMe overwrites
    // what the caller sees.
    const bool isFresh = m_LastSkillUseOnMe.skillID != 0 && Time::exactTime() - m_LastSkillUseOnMe.timestamp <= 1;
    return isFresh ? &m_LastSkillUseOnMe : nullptr;
}

// Returns whether enough time has passed since the creature's last hit effect to show another one. If so, the time
// starts anew.
bool CreatureCore::IsEnableCollideEffect() {
    const double now = Time::exactTime();
    // A refusal leaves the time alone, so frequent calls can't postpone the next effect. With an
    // interval of 0.2 and the last effect at 5.0, a call at 5.1 is refused and one at 5.3 is
    // granted.
    if (now - m_LastCollideEffectTime <= EntityEffectQualityData::SkillEffects_CollideEffect_Interval) return false;
    m_LastCollideEffectTime = now;
    return true;
}

// ---- running commands

Command* CreatureCore::RunningMoveCommand() const {
    const CommandModule* commands = FindModule<CommandModule>();
    return commands ? commands->RunningMoveCommand() : nullptr;
}
Command* CreatureCore::RunningMainCommand() const {
    const CommandModule* commands = FindModule<CommandModule>();
    Command* main = commands ? commands->CurrentMainCommand() : nullptr;
    // A main command that is ready for its successor no longer counts as running, even though the
    // module still holds it.
    return main && !main->IsReadyForNextCommand() ? main : nullptr;
}
CastSkillCommand* CreatureCore::RunningSkillCommand() const {
    Command* main = RunningMainCommand();
    return main && main->isSkill() ? dynamic_cast<CastSkillCommand*>(main) : nullptr;
}

// While a creature rides a train, its followers are paused and its overhead display is hidden.
void CreatureCore::EnableTrain(bool train) {
    SetAbnormalCondition(eAbnormalConditions::eOnTrain, train, false);
    EnableAllFollower(!train);
    SetHUDEnable(!train, HideEntityReasonFlag::Train);
    self().RefreshFlowObjects();
}

// ---- position

bool CreatureCore::FindPath(const Vec3& target, bool dontSmooth) {
    return navModule()->FindPath(target, dontSmooth);
}

void CreatureCore::SetLocationXZCMeter(int nx, int nz) {
    // 250 centimetres become 2.5 metres.
    SetLocationXZ(float(nx) * EntityDefines::CMETER_TO_METER, float(nz) * EntityDefines::CMETER_TO_METER);
}

// Puts the creature at the server's position. Also stops a cast that is moving the creature to another place.
void CreatureCore::ResetLocationFromServer(float x, float z) {
    WalkNavMeshCommand::KeepStopToItself(self());
    Command* main = self().CurrentMainCommand();
    // A moving cast is stopped only if its goal lies elsewhere; one that is heading for the
    // server's position may finish. The distance is squared, and so is the limit it is compared
    // with.
    if (ICommandSupportMove* cast = main ? main->supportMove() : nullptr;
        cast && cast->isMoving() &&
        SqrDistance(cast->moveTargetPosition().xz(), Vec2(x, z)) > EntityDefines::EPSILON_SQR_DECIMETER)
        self().StopMainCommand();
    // Walking and the tween must end before the position is set, or they could carry the creature
    // away from it again.
    self().StopMoveCommand(true);
    EndMoveTween(false);
    SetLocationXZ(x, z);
}

void CreatureCore::SetPositionAndRotation(const Vec3& pos, const Vec3& rot) {
    transform().SetPosition(pos);
    transform().SetEulerAngles(rot);
}

void CreatureCore::InitLocationAndSpeed(const entity_attr& attr) {
    ChangeDir(attr.dir(), true);
    SetMoveSpeed(float(attr.GetInt(creature_def::P_SPEED)) * EntityDefines::CMETER_TO_METER);
    Relocate();
}

void CreatureCore::InitFinish() {
    // A creature whose record says that it is already walking takes up that walk. The record's ty
    // is the world's z: tx 300 and ty 500 lead to (3, 0, 5) in metres.
    if (!RecordOf(*this).IsMoving()) return;
    const Vec3 target{float(RecordOf(*this).tx()), 0, float(RecordOf(*this).ty())};
    self().CommandServerWalk(target * EntityDefines::CMETER_TO_METER, 1, false);
}

void CreatureCore::SendMoveToServer(const Vec3& src, const Vec3& target, bool stopMove) {
    EntityMoveExtend::SendMoveToServer(self(), src, target, stopMove);
}

bool CreatureCore::OnCheckIsNotCollidable(const Creature& entity) {
    // Only an answer of exactly 1 means that the two don't collide.
    return Ask(OnCheckIsNotCollidable_i, entity.handle()) == 1;
}

// ---- capsule

void CreatureCore::InitPhysic(int collider3D) {
    // 0 leaves the capsule untouched, -1 switches it off and other values switch it on.
    if (collider3D != 0) InitCharacterController(collider3D);
}
void CreatureCore::InitCharacterController(int flag) {
    colliderModule()->capsuleCollider().SetEnabled(flag != -1);
}
void CreatureCore::EnableCharacterController(bool flag) {
    colliderModule()->capsuleCollider().SetEnabled(flag);
}
Collider* CreatureCore::entityCollider3D() const {
    const ColliderModule* collider = FindModule<ColliderModule>();
    // The capsule is returned even when it is disabled, so a result other than null doesn't mean
    // that it is in use.
    return collider ? &collider->capsuleCollider() : nullptr;
}

void CreatureCore::AddToCinemachineTargetGroup(float weight, float radius) {
    // The transform's address identifies the creature in the group, so removal passes the same
    // one. Both calls do nothing while there is no MapManager.
    if (MapManager::hasInstance()) MapManager::Instance().AddTarget(&transform(), weight, radius);
}
void CreatureCore::RemoveFromCinemachineTargetGroup() {
    if (MapManager::hasInstance()) MapManager::Instance().RemoveTarget(&transform());
}

}  // namespace client
