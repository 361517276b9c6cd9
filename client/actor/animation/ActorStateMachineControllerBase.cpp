#include "client/actor/animation/ActorStateMachineControllerBase.h"

#include "engine/core/SceneObject.h"

namespace client {

void ActorStateMachineControllerBase::SetState(Animator& animator, int stateID, bool leaving) {
    if (!animator.isInitialized()) return;
    SetStateWithTrigger(animator, stateID);
    animator.SetBool(boolLeaveHash, leaving);
}
void ActorStateMachineControllerBase::SetStateWithTrigger(Animator& animator, int stateID) {
    if (!animator.isInitialized()) return;
    animator.SetInteger(stateIDHash, stateID);
    animator.SetTrigger(triggerBreakHash);
}

void ActorStateMachineControllerBase::TellEnd(Animator& animator) const {
    auto* listener = animator.GetComponent<IAnimationStateEvents>();
    if (!listener) return;
    listener->OnEndOfAnimation(EndOfAnimationStateID >= 0 ? EndOfAnimationStateID : animator.GetInteger(stateIDHash));
}

}  // namespace client
