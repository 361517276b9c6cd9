// What happens while the attack button is held, and after its release: one attack after another. The player first walks
// to an enemy that is out of range.
#include "client/gamestate/ai/player/AIManagerPlayerNormalAttack.h"
#include "client/entity/casts/SkillControl.h"
#include "client/gamestate/ai/player/PlayerCombatStates.h"

namespace client {
namespace {

// The second and later attacks of a chain.
class AIStatePlayerNormalAttackRestart : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;
    void Enter(AIState*, const AIArgs&) override {
        WaitUntilSkillFinish = false;
        ResetTick();
    }

protected:
    void SelfUpdate() override {
        if (m_FSM->NeedBreak())
            m_FSM->StopAI(false);
        else if (!WaitUntilSkillFinish)
            Attack();
        else if (!m_Player->IsRunningMainCommand())
            ChangeState(AIDefines::state_end);
    }
    // Attacks the target. If it is out of range, this changes to another state of the machine, which walks there.
    void Attack() {
        WaitUntilSkillFinish = true;
        int skillID = 0;
        float cooldown = 0;
        SkillControl::PlayerUseNormalAttackSlot(*m_Player, AIManagerType::eNone, skillID, cooldown);
    }

    bool WaitUntilSkillFinish = false;
};

// The first attack. If the button was pressed during a cast, it begins afterwards. Its target is the nearest enemy unless
// the player has selected one.
class AIStatePlayerNormalAttackStart : public AIStatePlayerNormalAttackRestart {
public:
    using AIStatePlayerNormalAttackRestart::AIStatePlayerNormalAttackRestart;
    void Enter(AIState* oldstate, const AIArgs& args) override {
        m_FSM->Breakable = false;
        AIStatePlayerNormalAttackRestart::Enter(oldstate, args);
    }

protected:
    void SelfUpdate() override {
        if (!WaitUntilSkillFinish) {
            const std::shared_ptr<SkillUsage> attack = m_Player->skills().FindUsableAttack();
            if (attack && m_Player->skills().CheckCommonCD(attack->ID)) return;
            if (m_Player->mAILockMode == 0) AwareEnemyInRange();
            Attack();
        } else if (!m_Player->RunningSkillCommand()) {
            ChangeState(AIDefines::state_end);
        }
    }
};

class AIStatePlayerNormalAttackSeekAndChaseEnemy : public AIStatePlayerSeekAndChaseEnemy {
public:
    using AIStatePlayerSeekAndChaseEnemy::AIStatePlayerSeekAndChaseEnemy;

protected:
    void SelfUpdate() override {
        if (m_FSM->NeedBreak())
            m_FSM->StopAI(false);
        else
            AIStatePlayerSeekAndChaseEnemy::SelfUpdate();
    }
};

class AIStatePlayerNormalAttack : public AIStatePlayerHarm {
public:
    using AIStatePlayerHarm::AIStatePlayerHarm;
    void Enter(AIState* oldstate, const AIArgs& args) override {
        AIStatePlayerHarm::Enter(oldstate, args);
        if (m_MasterStateName.empty()) m_MasterStateName = AIDefines::state_end;
    }
};

class AIStatePlayerNormalAttackEnd : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;

protected:
    void SelfUpdate() override {
        if (m_FSM->m_ExecutionCount > 0) {
            m_FSM->Breakable = true;
            ChangeState(AIDefines::state_restart);
        } else if (!m_Player->IsRunningMainCommand()) {
            m_FSM->StopAI(false);
        }
    }
};

}  // namespace

void AIManagerPlayerNormalAttack::InitStates() {
    AddState<AIStatePlayerNormalAttackStart>(AIDefines::state_start, 0);
    AddState<AIStatePlayerNormalAttackRestart>(AIDefines::state_restart, 0);
    AddState<AIStatePlayerNormalAttackSeekAndChaseEnemy>(AIDefines::state_seek_and_chase, 0.2f);
    AddState<AIStatePlayerNormalAttack>(AIDefines::state_harm, 0);
    AddState<AIStatePlayerNormalAttackEnd>(AIDefines::state_end, 0);
    AddState<AIStatePlayerDart>(AIDefines::state_dart, 0);
    m_ErrorLeaveStateName = AIDefines::state_end;
}

}  // namespace client
