#include "client/actor/animation/StateMachineBehaviourEventReceivers.h"

#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

void StateMachineBehaviourEventReceiverAttachment::OnStateMachineBehaviourEvent(const StateMachineEvent& event) {
    if (event.stateKey != stateKey) return;
    if (eventState != StateMachineBehaviourState::OnStateEnterAndExitToggleValue) {
        if (event.state == eventState) Act(false);
        return;
    }
    const bool ends = event.state == StateMachineBehaviourState::OnStateExit;
    if (!ends) since_ = event.begun;
    // ignores the end of a state if a later state has switched this receiver on in the meantime
    if (event.begun >= since_) Act(ends);
}

// ---- objects and particles

void StateMachineBehaviourEventReceiverEffectControl::Act(bool flip) {
    for (GameObjectActiveAction& each : m_GameObjectActions) Prepare(each, flip);
    for (ParticleSystemActiveAction& each : m_ParticleSystemActions) Prepare(each, flip);
}
void StateMachineBehaviourEventReceiverEffectControl::Prepare(ActiveAction& action, bool flip) {
    if (!action.Prepare(flip) && !Contains(m_UpdatingActiveAction, &action)) m_UpdatingActiveAction.push_back(&action);
}

void StateMachineBehaviourEventReceiverEffectControl::Update() {
    for (size_t i = 0; i < m_UpdatingActiveAction.size(); ++i)
        if (ActiveAction* each = m_UpdatingActiveAction[i]; each && each->Wait(Time::delta()))
            m_UpdatingActiveAction[i] = nullptr;
    RemoveDead(m_UpdatingActiveAction);
}

void StateMachineBehaviourEventReceiverEffectControl::OnCreate() {
    if (m_GameObjectIntializeState != ActionState::None)
        for (GameObjectActiveAction& each : m_GameObjectActions)
            each.Initialize(m_GameObjectIntializeState == ActionState::SetActive);
    if (m_ParticleSystemIntializeState != ActionState::None)
        for (ParticleSystemActiveAction& each : m_ParticleSystemActions)
            each.SetPlayOnAwake(m_ParticleSystemIntializeState == ActionState::SetActive);
}

// ---- animators

void StateMachineBehaviourEventReceiverAnimator::OnCreate() {
    m_AnimatorAction.m_ActionDelay = 0;
    if (m_AnimatorIntializeState != ActionState::None)
        m_AnimatorAction.Initialize(m_AnimatorIntializeState == ActionState::SetActive);
}

// ---- timer

void StateMachineBehaviourTimeEventDispatcher::Start() {
    if (!m_StateMachineBehaviourEventReceiverAttachments.empty()) return;
    for (auto* each : sceneObject().GetComponentsInChildren<StateMachineBehaviourEventReceiverAttachment>())
        m_StateMachineBehaviourEventReceiverAttachments.emplace_back(each);
}

void StateMachineBehaviourTimeEventDispatcher::Update() {
    const bool isOn = m_TriggerType == StateMachineBehaviourState::OnStateEnter;
    m_TimePassed += Time::delta();
    if (m_TimePassed <= (isOn ? m_EnterTimeDuration : m_LeaveTimeDuration)) return;
    m_TimePassed = 0;
    m_TriggerType = isOn ? StateMachineBehaviourState::OnStateExit : StateMachineBehaviourState::OnStateEnter;
    const StateMachineEvent event{m_TriggerType, m_StateID, m_ExtraIntData, m_ExtraStringData};
    for (size_t i = 0; i < m_StateMachineBehaviourEventReceiverAttachments.size(); ++i)
        if (auto* each = m_StateMachineBehaviourEventReceiverAttachments[i].get())
            each->OnStateMachineBehaviourEvent(event);
}

}  // namespace client
