// A state that is implemented by scripts. A callback that is missing or fails does nothing and counts as true.
//
//     auto& guard = machine.AddState<AIStateLua>("guard", 0.2f);
//     guard.SelfUpdateCallback = [&] { pet.TurnTo(gate); };
#pragma once

#include "client/entity/ai/AIState.h"

namespace client {

class AIStateLua : public AIState {
public:
    using AIState::AIState;

    // `before` is the name of the previous state, `next` that of the following one; empty if there is no such state.
    std::function<void(const std::string& before, const AIArgs& args)> EnterCallback;
    std::function<void(const std::string& next)> LeaveCallback;
    std::function<bool(const std::string& before, const AIArgs& args)> PreconditionCallback;
    std::function<void()> SelfUpdateCallback;
    std::function<bool(eAIMessageType type)> OnAIMessageCallback;

    bool PreCondition(AIState* oldstate, const AIArgs& args) override;
    void Enter(AIState* oldstate, const AIArgs& args) override;
    void Leave(AIState* newstate) override;
    bool OnAIMessage(AIMessage& message) override;

protected:
    void SelfUpdate() override;
};

}  // namespace client
