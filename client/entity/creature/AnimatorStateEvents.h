// Forwards the events of a creature's animator states to the attachments of its model and to the creature's script
// ("StateMachineBehaviourEvent").
#pragma once

#include "client/actor/animation/StateMachineBehaviourEventDispatcher.h"

namespace client {

class AnimatorStateEvents : public Component, public IStateMachineBehaviourEventReceiver {
public:
    void OnStateMachineBehaviourEvent(const StateMachineEvent& event) override;
    BOOST_DESCRIBE_CLASS(AnimatorStateEvents, (Component), (), (), ())
};

}  // namespace client
