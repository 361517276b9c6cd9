// Executes one type of transition, for one component at a time. Time runs from 0 to 1. Runners are pooled.
//
//     class Blinds : public UITransitionRunner {
//         bool OnInitialize(UITransitionBriskBehaviour& owner) override { ...find the objects to move... }
//         void OnUpdate(UITransitionBriskBehaviour& owner, float time) override { ...move them... }
//     };
#pragma once

#include "client/ui/transitions/UITransitionConfig.h"
#include "engine/core/Transform.h"
#include "engine/math/Curve.h"

namespace client {

class UITransitionBriskBehaviour;

class UITransitionRunner {
public:
    const TransitionType transitionType;
    float duration = 0;  // of the transition that is playing, in seconds

    explicit UITransitionRunner(TransitionType type) : transitionType(type) {}
    virtual ~UITransitionRunner() = default;

    // Called when the runner is assigned to a component.
    virtual void OnCreate(UITransitionConfig& config) = 0;
    virtual void OnAwake(UITransitionBriskBehaviour& owner) {}
    virtual void OnEnable(UITransitionBriskBehaviour& owner) {}   // called each time the transition starts
    virtual void OnDisable(UITransitionBriskBehaviour& owner) {}  // undoes what the transition has changed temporarily
    virtual void OnRecycle(UITransitionBriskBehaviour& owner) = 0;
    // Finds the objects to move. If they don't exist yet, returns false and is called again in the next frame.
    virtual bool OnInitialize(UITransitionBriskBehaviour& owner) = 0;
    virtual void OnUpdate(UITransitionBriskBehaviour& owner, float time) = 0;

    // Returns an idle or a new runner for the config, or null for an unknown type.
    static std::unique_ptr<UITransitionRunner> Get(UITransitionConfig& config);
    static void Recycle(std::unique_ptr<UITransitionRunner> runner, UITransitionBriskBehaviour& owner);
    static std::vector<std::unique_ptr<UITransitionRunner>>& pool();  // the idle runners

    // Evaluates the first three curves.
    static Vec3 EvaluateAnimationCurve(const std::vector<AnimationCurve>& curves, float time);
    // Returns the time of child `i` when the children start one after the other: each takes half of the total time, and
    // the last one ends with it.
    static float StaggeredTime(float time, int i, int childCount) {
        return std::clamp(2 * time - float(i + 1) / float(childCount), 0.0f, 1.0f);
    }
    // Visits the transforms listed in the component, or else the first `childCount` children, each with its staggered
    // time.
    static void VisitChildren(const UITransitionBriskBehaviour& owner, const Transform& target, float time,
                              int childCount, const std::function<void(Transform& child, float time)>& visit);
};

}  // namespace client
