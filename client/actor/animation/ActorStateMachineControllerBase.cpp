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

bool ActorStateMachineControllerBase::IsBrokenOff(const Animator& animator) const {
    return startedFor_ && *startedFor_ != animator.GetInteger(stateIDHash);
}
bool ActorStateMachineControllerBase::IsBrokenOff(const Animator& animator, const AnimatorStateInfo& state,
                                                  int layer) const {
    const AnimatorStateInfo latest =
        animator.IsInTransition(layer) ? animator.GetNextState(layer) : animator.GetCurrentState(layer);
    const bool beganAnew = latest.fullPathHash == state.fullPathHash && latest.normalizedTime < state.normalizedTime;
    return beganAnew || IsBrokenOff(animator);
}

void ActorStateMachineControllerBase::TellEnd(Animator& animator) const {
    auto* listener = animator.GetComponent<IAnimationStateEvents>();
    if (!listener) return;
    listener->OnEndOfAnimation(EndOfAnimationStateID >= 0 ? EndOfAnimationStateID : animator.GetInteger(stateIDHash));
}

}  // namespace client
