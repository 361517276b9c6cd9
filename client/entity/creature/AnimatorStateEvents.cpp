#include "client/entity/creature/AnimatorStateEvents.h"

#include "client/actor/animation/StateMachineBehaviourEventReceivers.h"
#include "client/entity/creature/Creature.h"

namespace client {

void AnimatorStateEvents::OnStateMachineBehaviourEvent(const StateMachineEvent& event) {
    for (auto* part : sceneObject().GetComponentsInChildren<StateMachineBehaviourEventReceiverAttachment>())
        part->OnStateMachineBehaviourEvent(event);
    if (auto* creature = GetComponent<Creature>())
        creature->Raise(Creature::StateMachineBehaviourEvent_i, int(event.state), event.stateKey, event.extraInt,
                        event.extraString);
}

}  // namespace client
