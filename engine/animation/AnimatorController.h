// An animator controller decides which clip plays when. This data asset holds states, the transitions between them, and
// the parameters that the transitions depend on.
//
//     {"engine.AnimatorController": {
//       "parameters": [{"name": "speed", "type": 1}],
//       "layers": [{"machine": {"initial": "idle", "states": [
//           {"name": "idle", "clip": "Idle", "transitions": [{"to": "walk", "duration": 0.2,
//               "conditions": [{"parameter": "speed", "mode": 3, "threshold": 0.1}]}]},
//           {"name": "walk", "clip": "Walk"}]}}]}}
#pragma once

#include "engine/animation/AnimationClip.h"

namespace engine {

class Animator;

enum class ParameterType { Float = 1, Int = 3, Bool = 4, Trigger = 9 };
enum class ConditionMode { If = 1, IfNot = 2, Greater = 3, Less = 4, Equals = 6, NotEqual = 7 };
BOOST_DESCRIBE_ENUM(ParameterType, Float, Int, Bool, Trigger)
BOOST_DESCRIBE_ENUM(ConditionMode, If, IfNot, Greater, Less, Equals, NotEqual)

struct AnimatorParameter {
    std::string name;
    ParameterType type = ParameterType::Float;
    float initial = 0;
};
BOOST_DESCRIBE_STRUCT(AnimatorParameter, (), (name, type, initial))

struct AnimatorCondition {
    std::string parameter;
    ConditionMode mode = ConditionMode::If;
    float threshold = 0;
};
BOOST_DESCRIBE_STRUCT(AnimatorCondition, (), (parameter, mode, threshold))

struct AnimatorTransition {
    // the target: a state or machine by its name in the same machine, or by its path from the top of the layer; ""
    // leaves the machine
    std::string to;
    std::vector<AnimatorCondition> conditions;
    bool hasExitTime = false;
    float exitTime = 1;       // if `hasExitTime` is set: earliest time of the transition, in lengths of the state
    float duration = 0;       // length of the blend in seconds
    float offset = 0;         // position at which the next state begins, in lengths of that state
    bool canReenter = false;  // for transitions from any state: may also restart the current state
};
BOOST_DESCRIBE_STRUCT(AnimatorTransition, (), (to, conditions, hasExitTime, exitTime, duration, offset, canReenter))

struct AnimatorStateInfo {
    int shortNameHash = 0, fullPathHash = 0, tagHash = 0;
    float normalizedTime = 0;  // in lengths of the state; goes on past 1, looping or not
    float length = 0, speed = 1;
    bool loop = false;
    bool IsName(std::string_view name) const;  // short name or full path
    bool IsTag(std::string_view tag) const;
};

// Code that is attached to a state or a machine. Each animator has its own copy.
class StateMachineBehaviour : public Object {
public:
    virtual void OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {}
    virtual void OnStateUpdate(Animator& animator, const AnimatorStateInfo& state, int layer) {}
    virtual void OnStateExit(Animator& animator, const AnimatorStateInfo& state, int layer) {}
    virtual void OnStateMachineExit(Animator& animator, int machinePathHash) {}
    // Called when the object was deactivated, the controller replaced, or the animator destroyed.
    virtual void OnDisable(Animator& animator) {}
    BOOST_DESCRIBE_CLASS(StateMachineBehaviour, (), (), (), ())
};

// One of several clips that are blended by a parameter. It has its full weight at its threshold.
struct BlendChild {
    Strong<AnimationClip> clip;
    float threshold = 0, speed = 1;
};
BOOST_DESCRIBE_STRUCT(BlendChild, (), (clip, threshold, speed))

struct AnimatorState {
    std::string name, tag;
    Strong<AnimationClip> clip;
    std::string blendParameter;  // the parameter that blends the clips of `blend`, which replace `clip`
    std::vector<BlendChild> blend;
    float speed = 1;
    std::string speedParameter;  // a parameter that multiplies the speed
    std::vector<AnimatorTransition> transitions;
    std::vector<std::shared_ptr<StateMachineBehaviour>> behaviours;
};
BOOST_DESCRIBE_STRUCT(AnimatorState, (),
                      (name, tag, clip, blendParameter, blend, speed, speedParameter, transitions, behaviours))

struct AnimatorStateMachine {
    std::string name, initial;
    std::vector<AnimatorState> states;
    std::vector<AnimatorStateMachine> machines;
    std::vector<AnimatorTransition> entry, any;
    std::vector<std::shared_ptr<StateMachineBehaviour>> behaviours;
};
BOOST_DESCRIBE_STRUCT(AnimatorStateMachine, (), (name, initial, states, machines, entry, any, behaviours))

struct AnimatorLayer {
    std::string name = "Base Layer";
    float weight = 1;
    std::vector<std::string> mask;  // paths of the bones that the layer moves, with all below them; empty: all bones
    AnimatorStateMachine machine;
};
BOOST_DESCRIBE_STRUCT(AnimatorLayer, (), (name, weight, mask, machine))

class AnimatorController;

// A controller, or a variant of it with other clips.
class RuntimeAnimatorController : public Asset {
public:
    virtual AnimatorController* base() = 0;
    virtual AnimationClip* ClipFor(AnimationClip* original) const { return original; }
    // Returns every clip once, in the order of the states.
    std::vector<AnimationClip*> clips();
    BOOST_DESCRIBE_CLASS(RuntimeAnimatorController, (Asset), (), (), ())
};

class AnimatorController : public RuntimeAnimatorController {
public:
    const std::vector<AnimatorParameter>& parameters() const { return parameters_; }
    const std::vector<AnimatorLayer>& layers() const { return layers_; }
    // Return the list so that the caller can change it. Call the function again for each later change instead of
    // keeping the reference: only the call makes animators restart the controller, with the values of their parameters
    // kept.
    std::vector<AnimatorParameter>& ChangeParameters() { return Change(parameters_); }
    std::vector<AnimatorLayer>& ChangeLayers() { return Change(layers_); }

    AnimatorController* base() override { return this; }
    // Way, State, Machine and Layer hold the states of all layers as flat lists, in which transitions refer to their
    // targets by index. `Flat` creates them at first use.
    struct Way {
        const AnimatorTransition* data;
        // The target's index: in `state` if the target is a state, in `machine` if it is a machine; the other member is
        // -1. Both are -1 if the transition leaves the machine.
        int state, machine;
        std::vector<int> parameters;  // indices of the parameters in the conditions; -1 if unknown
    };
    struct State {
        const AnimatorState* data;
        int machine, shortHash, pathHash, tagHash;
        std::vector<Way> ways;
    };
    struct Machine {
        const AnimatorStateMachine* data;
        int parent, pathHash;
        // Where the machine starts: the index of a state in `firstState`, or of a nested machine in `firstMachine`; the
        // other member is -1. Both are -1 if the machine is empty.
        int firstState, firstMachine;
        std::vector<Way> entry, any;
    };
    struct Layer {
        std::vector<State> states;
        std::vector<Machine> machines;  // the outermost first
        // returns the index of the state with this short name or path, given as a hash; -1 if there is none
        int Find(int hash) const;
    };
    const std::vector<Layer>& Flat();
    // increases with each change of the controller; two controllers never have the same version
    int version() const { return version_; }
    int FindParameter(int hash) const;  // returns the parameter's index, or -1 if it is unknown

    BOOST_DESCRIBE_CLASS(AnimatorController, (RuntimeAnimatorController), (), (), (parameters_, layers_))

private:
    template <class Part>
    Part& Change(Part& part) {
        flat_.clear();
        parameterIndex_.clear();
        version_ = ++latest_;
        return part;
    }
    std::vector<AnimatorParameter> parameters_;
    std::vector<AnimatorLayer> layers_;
    std::vector<Layer> flat_;
    static inline int latest_ = 0;
    int version_ = ++latest_;
    mutable std::unordered_map<int, int> parameterIndex_;
};

class AnimatorOverrideController : public RuntimeAnimatorController {
public:
    Strong<AnimatorController> controller;
    struct Pair {
        Strong<AnimationClip> original, replacement;
    };
    // the clips and their replacements. The list may change during play; animators then keep their states and
    // parameters.
    std::vector<Pair> overrides;

    // Returns every clip of the controller with its replacement, if any.
    std::vector<Pair> pairs() const;
    Strong<AnimatorOverrideController> Copy() const;

    AnimatorController* base() override { return controller.get(); }
    AnimationClip* ClipFor(AnimationClip* original) const override;
    BOOST_DESCRIBE_CLASS(AnimatorOverrideController, (RuntimeAnimatorController), (controller, overrides), (), ())
};
BOOST_DESCRIBE_STRUCT(AnimatorOverrideController::Pair, (), (original, replacement))

}  // namespace engine
