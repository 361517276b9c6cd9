// On each creature with a model: what the states of its animator tell goes to the parts of that model and to its
// scripts ("StateMachineBehaviourEvent").
#pragma once

#include "client/actor/animation/StateMachineBehaviourEventDispatcher.h"

namespace client {

class AnimatorStateEvents : public Component, public IStateMachineBehaviourEventReceiver {
public:
    void OnStateMachineBehaviourEvent(const StateMachineEvent& event) override;
    BOOST_DESCRIBE_CLASS(AnimatorStateEvents, (Component), (), (), ())
};

}  // namespace client
