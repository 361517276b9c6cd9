/*
 * Requests animations by writing the shared parameters of an animator, works out from a
 * controller's transitions whether an id can be reached, and reports ends to the listener beside
 * the animator. The id noted when a state begins is compared with the current one, which keeps an
 * interrupted animation from reporting its end.
 */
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

static bool Admits(const AnimatorCondition& condition, int stateID) {
    switch (condition.mode) {
        case ConditionMode::Equals:
            return float(stateID) == condition.threshold;
        case ConditionMode::Greater:
            return float(stateID) > condition.threshold;
        case ConditionMode::Less:
            return float(stateID) < condition.threshold;
        default:  // NotEqual: only used by transitions that leave an animation
            return false;
    }
}

// Searches the transitions from each machine's any and entry nodes and from each state for a
// condition on nStateID that lets the id in. One such condition is enough; the others of the same
// transition aren't weighed. Greater with a threshold of 1000 admits 1020 but not 1000.
bool ActorStateMachineControllerBase::HasState(const Animator& animator, int stateID) {
    AnimatorController* controller = animator.controller() ? animator.controller()->base() : nullptr;
    // Without a controller nothing can be ruled out, so the id counts as present.
    if (!controller) return true;
    const int parameter = controller->FindParameter(stateIDHash);
    bool asksForNumber = false;
    const auto leadsThere = [&](const std::vector<AnimatorController::Way>& ways) {
        for (const AnimatorController::Way& way : ways)
            for (size_t i = 0; i < way.parameters.size(); ++i) {
                if (way.parameters[i] != parameter) continue;
                // Set for a NotEqual condition too, so a controller that tests the number only in
                // that way gets false at the end.
                asksForNumber = true;
                if (Admits(way.data->conditions[i], stateID)) return true;
            }
        return false;
    };
    for (const AnimatorController::Layer& layer : controller->Flat()) {
        for (const AnimatorController::Machine& machine : layer.machines)
            if (leadsThere(machine.any) || leadsThere(machine.entry)) return true;
        for (const AnimatorController::State& state : layer.states)
            if (leadsThere(state.ways)) return true;
    }
    return !asksForNumber;
}

bool ActorStateMachineControllerBase::IsBrokenOff(const Animator& animator) const {
    return startedFor_ && *startedFor_ != animator.GetInteger(stateIDHash);
}
bool ActorStateMachineControllerBase::IsBrokenOff(const Animator& animator, const AnimatorStateInfo& state,
                                                  int layer) const {
    // During a transition the next state is the newer one. Requesting the same id again leaves
    // nStateID unchanged, so a restart shows only here: the same path with less progress, such as
    // 0.1 after 1.2.
    const AnimatorStateInfo latest =
        animator.IsInTransition(layer) ? animator.GetNextState(layer) : animator.GetCurrentState(layer);
    const bool beganAnew = latest.fullPathHash == state.fullPathHash && latest.normalizedTime < state.normalizedTime;
    return beganAnew || IsBrokenOff(animator);
}

void ActorStateMachineControllerBase::TellEnd(Animator& animator) const {
    auto* listener = animator.GetComponent<IAnimationStateEvents>();
    if (!listener) return;
    // 0 is an id that can be reported, so only negative values fall back to nStateID.
    listener->OnEndOfAnimation(EndOfAnimationStateID >= 0 ? EndOfAnimationStateID : animator.GetInteger(stateIDHash));
}

}  // namespace client
