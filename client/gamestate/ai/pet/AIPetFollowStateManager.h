// A peaceful pet: it stays at its owner's side, and goes after him when he leaves.
#pragma once

#include "client/gamestate/ai/pet/AIStatePetBase.h"

namespace client {

class AIPetFollowStateManager : public AIStateManager {
protected:
    void InitStates() override;
    bool Think() override;
};

// Goes to the owner's side, or leaps there. The combat machine's pets stay with it until they are there.
class AIStatePetIFollow : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState*, const AIArgs&) override { return m_Creature->CanWalk(); }
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;
    virtual bool IsDone(bool isNear) const { return isNear; }
    virtual const std::string& AfterLeap() const { return GetName(); }
};

}  // namespace client
