#include "client/gamestate/ai/player/PlayerCombatStates.h"

#include "client/entity/casts/SkillCondition.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/skills/CreatureSkills.h"

namespace client {

static const AIArgs& ThenEnd() {
    static const AIArgs args{AIDefines::state_end};
    return args;
}

// ---- casting

void AIStatePlayerUseSkill::Enter(AIState* oldstate, const AIArgs& args) {
    UsingSkill::Enter(oldstate, args);
    const std::shared_ptr<SkillUsage> usage = m_Player->skills().UsableSkill();
    m_IsAttack = usage && usage->slotType == SkillSlotType::eAttack;
    StartSkill();
}

// Keeps the target in range during the cast. Leaves the state if the player can't act any more or the user has pressed
// another skill.
void AIStatePlayerUseSkill::WalkWhileCasting() {
    const bool mayGoOn = m_IsAttack ? m_Player->CanAttack() : m_Player->CanUseSkill();
    if (!mayGoOn || IsOverridden())
        ErrorLeaveState();
    else if (m_AffectRange > 0)
        ApproachEnemy(m_AffectRange, MOVE_TICK_INTERVAL);
}

void AIStatePlayerHarm::Enter(AIState* oldstate, const AIArgs& args) {
    m_Player->isInAttackingAIState = true;
    AIStatePlayerUseSkill::Enter(oldstate, args);
}
void AIStatePlayerHarm::Leave(AIState* newstate) {
    m_Player->isInAttackingAIState = false;
    AIStatePlayerUseSkill::Leave(newstate);
}

// ---- dashing

void AIStatePlayerDart::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePlayerBase::Enter(oldstate, args);
    m_Player->isInAttackingAIState = true;
    m_FSM->AIMode = eAIMode::eBattle;
    m_DartCommandGUID = 0;
    const std::shared_ptr<SkillUsage> dash = m_Player->skills().UsableDartSkill();
    if (!dash || m_Player->skills().IsInCommonCD(dash->ID) || !m_Player->skills().RunDartSkill(*dash))
        return ErrorLeaveState();
    if (const Command* running = m_Player->RunningMainCommand()) m_DartCommandGUID = running->guid;
}

void AIStatePlayerDart::Leave(AIState* newstate) {
    m_Player->isInAttackingAIState = false;
    m_Player->skills().SetUsableDartSkill(nullptr);
    AIStatePlayerBase::Leave(newstate);
}

bool AIStatePlayerDart::UseNextSkill() {
    if (!IsInCastRange(*m_Player->CurrentTarget())) return false;
    ChangeState(AIDefines::state_harm, ThenEnd());
    return true;
}

void AIStatePlayerDart::SelfUpdate() {
    if (!HasAttackableTarget()) return;
    const Command* running = m_Player->CurrentMainCommand();
    const bool isOther = running && m_DartCommandGUID != 0 && running->guid != m_DartCommandGUID;
    if (isOther) {
        if (running->IsReadyForNextCommand()) UseNextSkill();
    } else if (!UseNextSkill()) {
        ChangeState(AIDefines::state_seek_and_chase, ThenEnd());
    }
}

// ---- walking to the target

void AIStatePlayerSeekAndChaseEnemy::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePlayerBase::Enter(oldstate, args);
    m_FSM->AIMode = eAIMode::eBattle;
}

void AIStatePlayerSeekAndChaseEnemy::Leave(AIState* newstate) {
    const std::string next = newstate ? newstate->GetName() : "";
    if (!PlayerAvatarControl::IsJoyMove()) StopWalking(next != AIDefines::state_harm && next != AIDefines::state_dart);
    AIStatePlayerBase::Leave(newstate);
}

// Returns whether the chosen skill can be used on the target. If it can't, clears the target and leaves the state.
bool AIStatePlayerSeekAndChaseEnemy::HasSkillForTarget() {
    const std::shared_ptr<SkillUsage> usage = m_Player->skills().UsableSkill();
    if (usage && SkillCondition::CheckCondition(*m_Player->CurrentTarget(), usage->ID)) return true;
    if (usage) m_Player->SetCurrentTarget(nullptr, true);
    ErrorLeaveState();
    return false;
}

void AIStatePlayerSeekAndChaseEnemy::SelfUpdate() {
    if (!HasAttackableTarget() || !HasSkillForTarget()) return;
    const Creature& target = *m_Player->CurrentTarget();
    if (IsInCastRange(target)) {
        m_Player->StopMove(true, true);
        ChangeState(AIDefines::state_harm, ThenEnd());
    } else if (m_Player->skills().UseDartSkill()) {
        ChangeState(AIDefines::state_dart, ThenEnd());
    } else {
        WalkToTarget(target);
    }
}

}  // namespace client
