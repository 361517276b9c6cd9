// Decides when a pet walks after its owner, and when it teleports to the owner.
#include "client/gamestate/ai/pet/AIPetFollowStateManager.h"

#include "client/gamestate/ai/pet/AIStatePetBase.h"
#include "client/gamestate/ai/pet/AIStatePetUseSkill.h"

namespace client {

void AIStatePetIFollow::Enter(AIState* oldstate, const AIArgs& args) {
    AIStatePetBase::Enter(oldstate, args);
    ForgetTarget();
    CheckTeleportToPlayer();
}

void AIStatePetIFollow::SelfUpdate() {
    const bool isNear = !NeedFollowPlayer(nearRadius);
    if (std::exchange(m_UseTeleport, false)) {
        if (const PlayerAvatar* owner = Owner())
            ChangeState(AIDefines::state_useskill, {AfterLeap(), owner->GetPosition3D().x, owner->GetPosition3D().z});
        return;
    }
    if (isNear)
        GoAlong();
    else
        FollowPlayer();
    if (IsDone(isNear)) ChangeState(AIDefines::state_idle);
}

namespace {

class AIStatePetFollowIdle : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    void Enter(AIState* oldstate, const AIArgs& args) override {
        ForgetTarget();
        AIStatePetBase::Enter(oldstate, args);
    }
    void SelfUpdate() override {
        if (!NeedFollowPlayer(maxFollowRadius) || !ChangeState(AIDefines::state_follow)) GoAlong();
    }
};

// Starts walking and changes back to the idle state at once. That state then decides whether to go on.
class AIStatePetFollowFollow : public AIStatePetIFollow {
public:
    using AIStatePetIFollow::AIStatePetIFollow;
    bool IsDone(bool) const override { return true; }
    const std::string& AfterLeap() const override {
        static const std::string idle = AIDefines::state_idle;
        return idle;
    }
};

}  // namespace

void AIPetFollowStateManager::InitStates() {
    AddState<AIStatePetFollowIdle>(AIDefines::state_idle, 0);
    AddState<AIStatePetFollowFollow>(AIDefines::state_follow, 0.2f);
    AddState<AIStatePetUseSkill>(AIDefines::state_useskill, 0);
}

bool AIPetFollowStateManager::Think() {
    return !m_Creature->m_IsDeadCommandRunning && AIStateManager::Think();
}

}  // namespace client
