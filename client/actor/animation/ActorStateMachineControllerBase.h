// What every animation controller of the game understands: parameters by fixed names, and states that tell of their
// end.
//
//     ActorStateMachineControllerBase::SetState(animator, ActorAnimationID::walk, false);   // break out, into walking
//
// Controllers are assets; how the states blend is theirs.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

// Who hears of the end of an animation: a component beside the animator.
class IAnimationStateEvents {
public:
    virtual void OnEndOfAnimation(int id) = 0;

protected:
    ~IAnimationStateEvents() = default;
};

class ActorStateMachineControllerBase : public StateMachineBehaviour {
public:
    static inline const int stateIDHash = Animator::StringToHash("nStateID");     // int: the animation to play
    static inline const int triggerBreakHash = Animator::StringToHash("tBreak");  // out of the present one, now
    static inline const int boolLeaveHash = Animator::StringToHash("bLeave");     // back to idling afterwards
    static inline const int poseStateHash = Animator::StringToHash("nPoseID");    // int
    static inline const int mountUpHash = Animator::StringToHash("tMountUp");     // gets onto its mount
    static inline const int flagHash = Animator::StringToHash("nFlagID");         // int
    static inline const int idleHash = Animator::StringToHash("nIdleID");         // float

    // Nothing happens while the animator has no controller.
    static void SetState(Animator& animator, int stateID, bool leaving);
    static void SetStateWithTrigger(Animator& animator, int stateID);
    // Whether a way leads to it. Controllers that ask for no number may play anything.
    static bool HasState(const Animator& animator, int stateID);

    int EndOfAnimationStateID = -1;  // told as the one that ended; below 0: what "nStateID" says then

    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override {
        startedFor_ = animator.GetInteger(stateIDHash);
    }

    BOOST_DESCRIBE_CLASS(ActorStateMachineControllerBase, (StateMachineBehaviour), (EndOfAnimationStateID), (), ())

protected:
    void TellEnd(Animator& animator) const;
    // Another animation was asked for meanwhile, or this one anew: its end counts for nothing.
    bool IsBrokenOff(const Animator& animator) const;
    bool IsBrokenOff(const Animator& animator, const AnimatorStateInfo& state, int layer) const;

private:
    std::optional<int> startedFor_;  // what was asked for when it began
};

// They differ in when they tell.
class EndAnimationWhenAnimClipEnd : public ActorStateMachineControllerBase {
public:
    // On and on once the clip has played through.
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

// Animators of the content carry it; the game has nothing to do when it leaves a group of states.
class ActorStateMachineController : public StateMachineBehaviour {
public:
    BOOST_DESCRIBE_CLASS(ActorStateMachineController, (StateMachineBehaviour), (), (), ())
};

}  // namespace client
