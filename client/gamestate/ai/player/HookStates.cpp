#include "client/gamestate/ai/player/HookStates.h"

#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/gamestate/ai/player/DropChoice.h"
#include "engine/core/Time.h"

namespace client {

// ---- idle

void AIStateHookIdle::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePlayerBase::Enter(oldstate, args);
    m_NotifyNoEnemyTimePassed = 0;
    m_CheckDropObjectCnt = 0;
}

bool AIStateHookIdle::PickUp() {
    Creature* drop = DropChoice::LookForClosestDropObject(*m_Player);
    if (drop) ChangeState(AIDefines::state_pickup, {drop});
    return drop;
}

void AIStateHookIdle::SelfUpdate() {
    if (OptionInterface::pickupFirstInHook && PickUp()) return;
    if (m_Player->CurrentTargetPtr()->IsVaild()) {
        ChangeState(AIDefines::state_seek_and_chase);
        return;
    }
    const EntityManager* entities = EntityManager::Instance();
    if (OptionInterface::enableAIHookSearchDropObject && entities && entities->dropObjectCount() > 0 &&
        (PickUp() || ++m_CheckDropObjectCnt < 5))
        return;
    CheckEnemies();
}

void AIStateHookIdle::CheckEnemies() {
    m_CheckDropObjectCnt = 0;
    if (AwareEnemyInRange()) {
        ChangeState(AIDefines::state_seek_and_chase);
        return;
    }
    m_NotifyNoEnemyTimePassed += Time::delta();
    if (m_NotifyNoEnemyTimePassed >= OptionInterface::Notify_AIHOOK_NOENEMY) {
        m_NotifyNoEnemyTimePassed = 0;
        m_Player->OnEntityEvent(eEntityEvent::eNoEnemyInAIHook);
    }
    if (OptionInterface::enableAIHookSearchDropObject) PickUp();
}

// ---- getting at the enemy

void AIStateHookSeekAndChase::Enter(AIState* oldstate, const AIArgs& args) {
    m_WalkCallTime = 0;
    AIStatePlayerBase::Enter(oldstate, args);
}
void AIStateHookSeekAndChase::Leave(AIState* newstate) {
    StopWalking(!newstate || newstate->GetName() != AIDefines::state_harm);
    AIStatePlayerBase::Leave(newstate);
}

void AIStateHookSeekAndChase::SelfUpdate() {
    OverrideUsableSkill();
    if (!IsCurrentUsableSkillInVaild() && !IsTargetInVaild() && !IsCloseEnoughToTarget() && !UseDartSkill() &&
        !IsJoyStickMoving())
        WalkToTarget();
}

void AIStateHookSeekAndChase::Go(const char* state, const AIArgs& args) {
    if (!ChangeState(state, args)) ErrorLeaveState();
}

bool AIStateHookSeekAndChase::IsCurrentUsableSkillInVaild() {
    const std::shared_ptr<SkillUsage> usage = m_Player->UsableSkill();
    if (!usage)
        ChangeState(AIDefines::state_idle);
    else if (usage->type == SkillType::eHelpful)
        Go(AIDefines::state_heal);
    else
        return false;
    return true;
}

bool AIStateHookSeekAndChase::IsTargetInVaild() {
    const Creature* target = m_Player->CurrentTarget();
    if (target && m_Player->IsAttackable(*target)) return false;
    if (target && AwareEnemyInRange()) return true;
    if (target) m_Player->SetCurrentTarget(nullptr, true);
    ChangeState(AIDefines::state_idle);
    return true;
}

bool AIStateHookSeekAndChase::IsCloseEnoughToTarget() {
    const Creature& target = *m_Player->CurrentTarget();
    if (!m_Player->IsInCastRange(target.GetPosition3D(), target.m_RadiusForSkillCollision, distance_)) return false;
    if (!m_Player->IsRunningMainCommand()) Go(AIDefines::state_harm);
    return true;
}

bool AIStateHookSeekAndChase::UseDartSkill() {
    if (!m_Player->UseDartSkill()) return false;
    Go(AIDefines::state_dart, {AIDefines::state_seek_and_chase});
    return true;
}

// He casts from where he is led.
bool AIStateHookSeekAndChase::IsJoyStickMoving() {
    if (!PlayerAvatarControl::IsJoyMove()) return false;
    ChangeState(AIDefines::state_harm, {AIDefines::state_end});
    return true;
}

void AIStateHookSeekAndChase::WalkToTarget() {
    const Creature& target = *m_Player->CurrentTarget();
    if (distance_ < target.m_RadiusForSkillCollision + m_Player->collisionRadius()) {
        if (m_Player->IsMoving()) m_Player->StopMove(true, true);
    } else if (Time::exactTime() - m_WalkCallTime > MOVE_TICK_INTERVAL) {
        m_WalkCallTime = Time::exactTime();
        AIState::WalkToTarget(target);
    }
}

// ---- collecting

void AIStateHookSeekAndCollect::Enter(AIState*, const AIArgs& args) {
    Creature* drop = args.empty() ? nullptr : args[0].As<Creature*>();
    m_TargetPtr = drop ? drop->creaturePtr() : CreaturePtr::emptyptr();
    m_ArriveTimeStamp = -1;
    ResetTick();
    if (drop) m_Player->CommandWalk(drop->GetPosition3D(), 1);
}

void AIStateHookSeekAndCollect::SelfUpdate() {
    if (m_TargetPtr->IsVaild() && m_ArriveTimeStamp < 0 && !m_Player->IsMoving()) {
        const auto& drop = static_cast<const Creature&>(*m_TargetPtr->Object());
        const eWalkCommandResult walk = m_Player->CommandWalk(drop.GetPosition3D(), 1);
        if (walk == eWalkCommandResult::eArrived) m_ArriveTimeStamp = Time::exactUnscaledTime();
        if (walk != eWalkCommandResult::eError) return;
    } else if (m_TargetPtr->IsVaild() &&
               Time::exactUnscaledTime() - m_ArriveTimeStamp <= DropChoice::aiPickupTimeout()) {
        return;
    }
    ChangeState(AIDefines::state_idle);
}

}  // namespace client
