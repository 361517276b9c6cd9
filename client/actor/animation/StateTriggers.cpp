#include "client/actor/animation/StateTriggers.h"

#include "engine/core/SceneObject.h"

namespace client {

void StateTriggerClampBase::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int) {
    Leave();  // in case the state is entered again without having been left
    m_StateHash = state.shortNameHash;
    m_StateExecude = true;
    EnterAction(animator);
}
void StateTriggerClampBase::OnStateUpdate(Animator& animator, const AnimatorStateInfo&, int) {
    if (!isCheckInClamp || checkInClampLayerIndex < 0 || checkInClampLayerIndex >= animator.layerCount()) return;
    const int next = animator.GetNextState(checkInClampLayerIndex).shortNameHash;
    if (next != 0 && next != m_StateHash) Leave();
}
void StateTriggerClampBase::Leave() {
    if (std::exchange(m_StateExecude, false)) LeaveAction();
}

// Returns the counter of the creature's active states that have this trigger. The next state may begin before the
// previous one ends, and only the end of the last one must be reported.
static int& WishesFor(IStateTrigger& creature, int triggerType, int arg) {
    struct Wish {
        Ref<IStateTrigger> creature;
        int triggerType, arg, states;
    };
    static std::vector<Wish> wishes;
    std::erase_if(wishes, [](const Wish& each) { return !each.creature || each.states == 0; });
    for (Wish& each : wishes)
        if (each.creature.get() == &creature && each.triggerType == triggerType && each.arg == arg) return each.states;
    wishes.push_back({&creature, triggerType, arg, 0});
    return wishes.back().states;
}

// Finds the creature anew each time, because a pooled model may belong to another creature now.
void StateTriggerWhenClipChange::EnterAction(Animator& animator) {
    m_TriggerComponent = animator.sceneObject().GetComponentInParent<IStateTrigger>(true);
    if (!m_TriggerComponent) return;
    ++WishesFor(*m_TriggerComponent, triggerType, arg);
    m_TriggerComponent->OnStateTrigger(triggerType, arg);
}
void StateTriggerWhenClipChange::LeaveAction() {
    if (m_TriggerComponent && --WishesFor(*m_TriggerComponent, triggerType, arg) == 0)
        m_TriggerComponent->OnStateTrigger(-triggerType, arg);
}

void BuffTriggerWhenClipStateChange::EnterAction(Animator& animator) {
    m_TriggerComponent = animator.sceneObject().GetComponentInParent<IBuffTriggerOnAnimator>(true);
    m_LastHandle = m_TriggerComponent ? m_TriggerComponent->AddBuffOnStateEnter(buffID, waitMainBodyReady) : 0;
}
void BuffTriggerWhenClipStateChange::LeaveAction() {
    const int64_t last = std::exchange(m_LastHandle, 0);
    if (last != 0 && m_TriggerComponent) m_TriggerComponent->RemoveBuffOnStateExit(last);
}

}  // namespace client
