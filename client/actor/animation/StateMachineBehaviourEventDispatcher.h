// Animation states that switch something on the model, for example a glow while the sword is drawn. The state sends a
// named event to the receivers above the animator.
//
//     state:     {"StateMachineBehaviourEventDispatcher": {"m_OnStateEnterID": "drawn", "m_OnStateExitID": "drawn"}}
//     receiver:  {"StateMachineBehaviourEventReceiverEffectControl": {"stateKey": "drawn",
//                    "eventState": "OnStateEnterAndExitToggleValue",
//                    "m_GameObjectActions": [{"m_ActionState": "SetActive", "m_ControlGameObjects": ["Glow"]}]}}
#pragma once

#include "client/actor/slots/RuntimeComponents.h"
#include "engine/animation/Animator.h"

namespace client {

enum class StateMachineBehaviourState { OnStateEnter = 0, OnStateExit = 1, OnStateEnterAndExitToggleValue = 2 };
BOOST_DESCRIBE_ENUM(StateMachineBehaviourState, OnStateEnter, OnStateExit, OnStateEnterAndExitToggleValue)

struct StateMachineEvent {
    StateMachineBehaviourState state = StateMachineBehaviourState::OnStateEnter;
    std::string stateKey;
    int extraInt = 0;
    std::string extraString;
    int begun = 0;  // when the state that sent the event began: higher than for all states that began earlier
};

class IStateMachineBehaviourEventReceiver {
public:
    virtual void OnStateMachineBehaviourEvent(const StateMachineEvent& event) = 0;

protected:
    ~IStateMachineBehaviourEventReceiver() = default;
};

class StateMachineBehaviourEventDispatcher : public StateMachineBehaviour,
                                             public IStateMachineBehaviourEventDispatcher {
public:
    // What to do if the model is deactivated during the state.
    enum class OnDisableAction { None = 0, SendOnStateExitEvent = 1, SendOnStateExitEventOnlyWhenOnStateEnter = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(OnDisableAction, None, SendOnStateExitEvent, SendOnStateExitEventOnlyWhenOnStateEnter)

    std::string m_OnStateEnterID, m_OnStateExitID;
    int m_ExtraIntData = 0;
    std::string m_ExtraStringData;
    OnDisableAction m_OnDisableAction = OnDisableAction::None;

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state, int layer) override;
    void OnDisable(Animator& animator) override;
    void OnDespawn() override { m_TriggerComponent = nullptr; }

    BOOST_DESCRIBE_CLASS(StateMachineBehaviourEventDispatcher, (StateMachineBehaviour),
                         (m_OnStateEnterID, m_OnStateExitID, m_ExtraIntData, m_ExtraStringData, m_OnDisableAction), (),
                         ())

private:
    void Send(StateMachineBehaviourState state);

    Ref<IStateMachineBehaviourEventReceiver> m_TriggerComponent;
    bool m_Intialize = false, m_StateExecude = false;
    int begun_ = 0;
};

}  // namespace client
