// State machine of a peaceful pet: it stays at its owner's side and follows when the owner leaves.
#pragma once

#include "client/gamestate/ai/pet/AIStatePetBase.h"

namespace client {

class AIPetFollowStateManager : public AIStateManager {
protected:
    void InitStates() override;
    bool Think() override;
};

// Walks or teleports to the owner's side. In the combat machine, the pet stays in this state until it has arrived.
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
