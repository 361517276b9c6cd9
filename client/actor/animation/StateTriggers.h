// Behaviours of animation states that affect the creature while the state lasts: they notify its scripts or add a buff.
//
//     {"name": "roar", "clip": "Roar", "behaviours": [{"StateTriggerWhenClipChange": {"triggerType": 3, "arg": 7}}]}
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

// The interface of the creature that these behaviours use.
class IStateTrigger {
public:
    // Notifies the creature that a state begins or, with the negated type, ends.
    virtual void OnStateTrigger(int triggerType, int arg) = 0;

protected:
    ~IStateTrigger() = default;
};

class IBuffTriggerOnAnimator {
public:
    // Adds a buff and returns its handle, or 0 if no buff was added.
    virtual int64_t AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) = 0;
    virtual void RemoveBuffOnStateExit(int64_t handle) = 0;

protected:
    ~IBuffTriggerOnAnimator() = default;
};

// Calls EnterAction when the state begins and LeaveAction when it ends, each exactly once. With `isCheckInClamp`, the
// state counts as ended as soon as the next one begins to blend in.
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
