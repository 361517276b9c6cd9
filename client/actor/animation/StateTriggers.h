// States of animation controllers that do something with the creature as long as they last: tell its scripts, or give
// it a buff.
//
//     {"name": "roar", "clip": "Roar", "behaviours": [{"StateTriggerWhenClipChange": {"triggerType": 3, "arg": 7}}]}
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

// The creature, as these see it.
class IStateTrigger {
public:
    // The negative type tells of the end.
    virtual void OnStateTrigger(int triggerType, int arg) = 0;

protected:
    ~IStateTrigger() = default;
};

class IBuffTriggerOnAnimator {
public:
    // 0 when there is none to take off later.
    virtual int64_t AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) = 0;
    virtual void RemoveBuffOnStateExit(int64_t handle) = 0;

protected:
    ~IBuffTriggerOnAnimator() = default;
};

// Enters once and leaves once, if wanted as soon as the next state begins to blend in.
class StateTriggerClampBase : public StateMachineBehaviour {
public:
    bool isCheckInClamp = false;
    int checkInClampLayerIndex = 0;

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) override;
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Animator&, const AnimatorStateInfo&, int) override { Leave(); }
    void OnDisable(Animator&) override { Leave(); }

    BOOST_DESCRIBE_CLASS(StateTriggerClampBase, (StateMachineBehaviour), (isCheckInClamp, checkInClampLayerIndex), (),
                         ())

protected:
    virtual void EnterAction(Animator& animator) = 0;
    virtual void LeaveAction() = 0;

private:
    void Leave();

    int m_StateHash = -1;
    bool m_StateExecude = false;
};

class StateTriggerWhenClipChange : public StateTriggerClampBase {
public:
    int triggerType = 1, arg = 0;
    BOOST_DESCRIBE_CLASS(StateTriggerWhenClipChange, (StateTriggerClampBase), (triggerType, arg), (), ())

protected:
    void EnterAction(Animator& animator) override;
    void LeaveAction() override;

private:
    Ref<IStateTrigger> m_TriggerComponent;
};

class BuffTriggerWhenClipStateChange : public StateTriggerClampBase {
public:
    int buffID = 0;
    bool waitMainBodyReady = true;
    BOOST_DESCRIBE_CLASS(BuffTriggerWhenClipStateChange, (StateTriggerClampBase), (buffID, waitMainBodyReady), (), ())

protected:
    void EnterAction(Animator& animator) override;
    void LeaveAction() override;

private:
    Ref<IBuffTriggerOnAnimator> m_TriggerComponent;
    int64_t m_LastHandle = 0;
};

}  // namespace client
