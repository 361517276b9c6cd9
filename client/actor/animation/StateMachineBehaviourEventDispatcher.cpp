#include "client/actor/animation/StateMachineBehaviourEventDispatcher.h"

#include "client/actor/slots/AttachmentBehavior.h"

namespace client {

// Ignores models without an AttachmentBehavior, because only that component can notify the dispatcher when the model
// returns to its pool.
void StateMachineBehaviourEventDispatcher::OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) {
    auto* model = animator.GetComponent<AttachmentBehavior>();
    if (!model) return;
    if (!std::exchange(m_Intialize, true)) model->AddStateMachineBehaviourEventDispatcher(*this);
    if (!m_TriggerComponent)
        m_TriggerComponent = animator.sceneObject().GetComponentInParent<IStateMachineBehaviourEventReceiver>(true);
    m_StateExecude = true;
    static int beginnings = 0;
    begun_ = ++beginnings;
    Send(StateMachineBehaviourState::OnStateEnter);
}
void StateMachineBehaviourEventDispatcher::OnStateExit(Animator&, const AnimatorStateInfo&, int) {
    Send(StateMachineBehaviourState::OnStateExit);
}
void StateMachineBehaviourEventDispatcher::OnDisable(Animator&) {
    const bool wasEntered = std::exchange(m_StateExecude, false);
    begun_ = std::numeric_limits<int>::max();  // all states end now, so no later one needs what this one switches off
    if (m_OnDisableAction == OnDisableAction::SendOnStateExitEvent ||
        (m_OnDisableAction == OnDisableAction::SendOnStateExitEventOnlyWhenOnStateEnter && wasEntered))
        Send(StateMachineBehaviourState::OnStateExit);
}

void StateMachineBehaviourEventDispatcher::Send(StateMachineBehaviourState state) {
    if (!m_TriggerComponent) return;
    const bool enters = state == StateMachineBehaviourState::OnStateEnter;
    m_TriggerComponent->OnStateMachineBehaviourEvent(
        {state, enters ? m_OnStateEnterID : m_OnStateExitID, m_ExtraIntData, m_ExtraStringData, begun_});
}

}  // namespace client
