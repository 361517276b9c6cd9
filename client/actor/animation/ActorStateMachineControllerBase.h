// The parameters that every animator controller of the game has, and state behaviours that report the end of an
// animation.
//
//     ActorStateMachineControllerBase::SetState(animator, ActorAnimationID::walk, false);   // interrupts, and walks
//
// The controllers themselves are assets, which define how their states blend.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

// Implemented by the component beside the animator that is notified when an animation ends.
class IAnimationStateEvents {
public:
    virtual void OnEndOfAnimation(int id) = 0;

protected:
    ~IAnimationStateEvents() = default;
};

class ActorStateMachineControllerBase : public StateMachineBehaviour {
public:
    static inline const int stateIDHash = Animator::StringToHash("nStateID");     // int: the animation to play
    static inline const int triggerBreakHash = Animator::StringToHash("tBreak");  // interrupts the current animation
    // bool: return to idle after playing once
    static inline const int boolLeaveHash = Animator::StringToHash("bLeave");
    // int parameter: the pose that the model takes
    static inline const int poseStateHash = Animator::StringToHash("nPoseID");
    static inline const int mountUpHash = Animator::StringToHash("tMountUp");  // plays the mounting animation
    // int: a number that scripts set with SetAnimatorFlag; each controller decides what it means
    static inline const int flagHash = Animator::StringToHash("nFlagID");
    // float parameter: chooses or blends the idle animations
    static inline const int idleHash = Animator::StringToHash("nIdleID");

    // Play an animation by setting the animator's parameters. Do nothing if the animator has no controller.
    static void SetState(Animator& animator, int stateID, bool leaving);
    static void SetStateWithTrigger(Animator& animator, int stateID);
    // Returns whether the controller has transitions to this animation. Also true if none of its transitions depends on
    // the parameter "nStateID".
    static bool HasState(const Animator& animator, int stateID);

    int EndOfAnimationStateID = -1;  // the id that is reported as ended; below 0: the current value of "nStateID"

    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override {
        startedFor_ = animator.GetInteger(stateIDHash);
    }

    BOOST_DESCRIBE_CLASS(ActorStateMachineControllerBase, (StateMachineBehaviour), (EndOfAnimationStateID), (), ())

protected:
    void TellEnd(Animator& animator) const;
    // True if another animation was requested in the meantime, or the same one again. The end of this one isn't
    // reported then.
    bool IsBrokenOff(const Animator& animator) const;
    bool IsBrokenOff(const Animator& animator, const AnimatorStateInfo& state, int layer) const;

private:
    std::optional<int> startedFor_;  // the requested animation when the state began
};

// The following classes report the end of an animation, each at a different moment.
class EndAnimationWhenAnimClipEnd : public ActorStateMachineControllerBase {
public:
    // Reports the end in each update after the clip has played once.
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo& state, int layer) override {
        if (state.normalizedTime >= 1 && !IsBrokenOff(animator, state, layer)) TellEnd(animator);
    }
    BOOST_DESCRIBE_CLASS(EndAnimationWhenAnimClipEnd, (ActorStateMachineControllerBase), (), (), ())
};
class EndAnimationWhenStateEnter : public ActorStateMachineControllerBase {
public:
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override { TellEnd(animator); }
    BOOST_DESCRIBE_CLASS(EndAnimationWhenStateEnter, (ActorStateMachineControllerBase), (), (), ())
};
class EndAnimationWhenStateExit : public ActorStateMachineControllerBase {
public:
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state, int layer) override {
        if (!IsBrokenOff(animator, state, layer)) TellEnd(animator);
    }
    BOOST_DESCRIBE_CLASS(EndAnimationWhenStateExit, (ActorStateMachineControllerBase), (), (), ())
};
class EndAnimationWhenMachineExit : public ActorStateMachineControllerBase {
public:
    void OnStateMachineExit(Animator& animator, int) override {
        if (!IsBrokenOff(animator)) TellEnd(animator);
    }
    BOOST_DESCRIBE_CLASS(EndAnimationWhenMachineExit, (ActorStateMachineControllerBase), (), (), ())
};

// Part of the stored animator controllers; has no function in the game.
class ActorStateMachineController : public StateMachineBehaviour {
public:
    BOOST_DESCRIBE_CLASS(ActorStateMachineController, (StateMachineBehaviour), (), (), ())
};

}  // namespace client
