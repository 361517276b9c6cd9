// States of a model's animator that switch something on the model: a glow while the sword is drawn, feathers that fall
// when the wing folds. The state names its event; receivers above the animator know what to do.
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
    const void* sender = nullptr;  // to tell one state from another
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
    // When the model is switched off in the middle of a state.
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
};

}  // namespace client
