// One kind of movement over a time of 0 to 1, at work for one component. Runners are used again and again.
//
//     class Blinds : public UITransitionRunner {
//         bool OnInitialize(UITransitionBriskBehaviour& owner) override { ...find what it moves... }
//         void OnUpdate(UITransitionBriskBehaviour& owner, float time) override { ...move it... }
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
    float duration = 0;  // of the present play

    explicit UITransitionRunner(TransitionType type) : transitionType(type) {}
    virtual ~UITransitionRunner() = default;

    // It begins to serve a component with this config.
    virtual void OnCreate(UITransitionConfig& config) = 0;
    virtual void OnAwake(UITransitionBriskBehaviour& owner) {}
    virtual void OnEnable(UITransitionBriskBehaviour& owner) {}   // a play begins
    virtual void OnDisable(UITransitionBriskBehaviour& owner) {}  // what it changed for the while goes back
    virtual void OnRecycle(UITransitionBriskBehaviour& owner) = 0;
    // Finds what it moves. False: it isn't there yet, and it is asked again in the next frame.
    virtual bool OnInitialize(UITransitionBriskBehaviour& owner) = 0;
    virtual void OnUpdate(UITransitionBriskBehaviour& owner, float time) = 0;

    // An idle one of the config's kind, or a new one; none for a kind that nobody can play.
    static std::unique_ptr<UITransitionRunner> Get(UITransitionConfig& config);
    static void Recycle(std::unique_ptr<UITransitionRunner> runner, UITransitionBriskBehaviour& owner);
    static std::vector<std::unique_ptr<UITransitionRunner>>& pool();  // the idle ones

    // The first three curves.
    static Vec3 EvaluateAnimationCurve(const std::vector<AnimationCurve>& curves, float time);
    // One child sets out after the other, each takes half of the time, and the last one arrives with it.
    static float StaggeredTime(float time, int i, int childCount) {
        return std::clamp(2 * time - float(i + 1) / float(childCount), 0.0f, 1.0f);
    }
    // The transforms that the component names, else the first `childCount` children; each with its staggered time.
    static void VisitChildren(const UITransitionBriskBehaviour& owner, const Transform& target, float time,
                              int childCount, const std::function<void(Transform& child, float time)>& visit);
};

}  // namespace client
