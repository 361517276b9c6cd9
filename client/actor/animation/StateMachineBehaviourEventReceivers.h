// Receivers that react to the beginning or end of an animation state, and a timer that sends the same events.
#pragma once

#include "client/actor/animation/ActiveActions.h"
#include "client/actor/animation/StateMachineBehaviourEventDispatcher.h"
#include "client/common/components/LifetimeComponents.h"

namespace client {

class StateMachineBehaviourEventReceiverAttachment : public StateMachineBehaviourEventReceiver,
                                                     public IStateMachineBehaviourEventReceiver {
public:
    // The event that triggers the action. With OnStateEnterAndExitToggleValue, the beginning of the animation state
    // triggers the action, and its end undoes it.
    StateMachineBehaviourState eventState = StateMachineBehaviourState::OnStateEnter;
    std::string stateKey;

    void OnStateMachineBehaviourEvent(const StateMachineEvent& event) override;
    void OnCreate() override {}

    BOOST_DESCRIBE_CLASS(StateMachineBehaviourEventReceiverAttachment, (StateMachineBehaviourEventReceiver),
                         (eventState, stateKey), (), ())

protected:
    virtual void Act(bool flip) = 0;

private:
    int since_ = 0;  // `begun` of the animation state that triggered the action last
};

class StateMachineBehaviourEventReceiverEffectControl : public StateMachineBehaviourEventReceiverAttachment {
public:
    std::vector<GameObjectActiveAction> m_GameObjectActions;
    std::vector<ParticleSystemActiveAction> m_ParticleSystemActions;
    // Initial states of the objects and the particle systems; None keeps them unchanged.
    ActionState m_GameObjectIntializeState = ActionState::None, m_ParticleSystemIntializeState = ActionState::None;

    void OnCreate() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(StateMachineBehaviourEventReceiverEffectControl,
                         (StateMachineBehaviourEventReceiverAttachment),
                         (m_GameObjectActions, m_ParticleSystemActions, m_GameObjectIntializeState,
                          m_ParticleSystemIntializeState),
                         (), ())

protected:
    void Act(bool flip) override;

private:
    void Prepare(ActiveAction& action, bool flip);
    std::vector<ActiveAction*> m_UpdatingActiveAction;  // actions whose delay hasn't passed yet
};

class StateMachineBehaviourEventReceiverAnimator : public StateMachineBehaviourEventReceiverAttachment {
public:
    AnimatorAction m_AnimatorAction;  // executed immediately, its delay is ignored
    ActionState m_AnimatorIntializeState = ActionState::None;

    void OnCreate() override;

    BOOST_DESCRIBE_CLASS(StateMachineBehaviourEventReceiverAnimator, (StateMachineBehaviourEventReceiverAttachment),
                         (m_AnimatorAction, m_AnimatorIntializeState), (), ())

protected:
    void Act(bool flip) override { m_AnimatorAction.Prepare(flip); }
};

// Switches its receivers on and off periodically.
class StateMachineBehaviourTimeEventDispatcher : public StateMachineBehaviourEventReceiver {
public:
    // seconds for which the receivers stay switched on, and off
    float m_EnterTimeDuration = 0, m_LeaveTimeDuration = 0;
    std::string m_StateID = "time_active";
    int m_ExtraIntData = 0;
    std::string m_ExtraStringData;
    // The receivers to switch. If empty, all receivers below this object.
    std::vector<Ref<StateMachineBehaviourEventReceiverAttachment>> m_StateMachineBehaviourEventReceiverAttachments;

    void Start() override;
    void Update() override;
    void OnCreate() override {}

    BOOST_DESCRIBE_CLASS(StateMachineBehaviourTimeEventDispatcher, (StateMachineBehaviourEventReceiver),
                         (m_EnterTimeDuration, m_LeaveTimeDuration, m_StateID, m_ExtraIntData, m_ExtraStringData,
                          m_StateMachineBehaviourEventReceiverAttachments),
                         (), ())

private:
    float m_TimePassed = 0;
    StateMachineBehaviourState m_TriggerType = StateMachineBehaviourState::OnStateEnter;
};

}  // namespace client
