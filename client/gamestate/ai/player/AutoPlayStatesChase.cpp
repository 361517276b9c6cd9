// How auto-play approaches its enemy: by a dash or on foot. While the user steers with the joystick it casts from the
// current position instead.
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/gamestate/ai/player/AutoPlayStates.h"
#include "engine/core/Time.h"

namespace client {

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
    const std::shared_ptr<SkillUsage> usage = m_Player->skills().UsableSkill();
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
    if (!m_Player->skills().IsInCastRange(target.GetPosition3D(), target.m_RadiusForSkillCollision, distance_))
        return false;
    if (!m_Player->IsRunningMainCommand()) Go(AIDefines::state_harm);
    return true;
}

bool AIStateHookSeekAndChase::UseDartSkill() {
    if (!m_Player->skills().UseDartSkill()) return false;
    Go(AIDefines::state_dart, {AIDefines::state_seek_and_chase});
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

// Returns whether the user steers with the joystick. If so, the skill is cast from the current position.
bool AIStateHookSeekAndChase::IsJoyStickMoving() {
    if (!PlayerAvatarControl::IsJoyMove()) return false;
    ChangeState(AIDefines::state_harm, {AIDefines::state_end});
    return true;
}

}  // namespace client
