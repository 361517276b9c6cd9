// Children that fade, grow or fly in, one after the other.
#pragma once

#include "client/ui/transitions/runners/UICurveRunner.h"

namespace client {

class ChildrenRunner : public UICurveRunner {
public:
    using UICurveRunner::UICurveRunner;
    void OnRecycle(UITransitionBriskBehaviour& owner) override;

protected:
    bool Find(UITransitionBriskBehaviour& owner) override;

    Ref<Transform> m_TargetTransform;
    int m_ChildCount = 0;  // those that were there when it was made ready
};

// One curve: the alpha of each.
class UICurveChildrenFader : public ChildrenRunner {
public:
    using ChildrenRunner::ChildrenRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;
    static void ApplyChildrenFader(const UITransitionBriskBehaviour& owner, const AnimationCurve& alpha, float time,
                                   const Transform& target);

protected:
    size_t curvesNeeded() const override { return 1; }
};

// Three curves: the scale.
class UICurveChildrenScaler : public ChildrenRunner {
public:
    using ChildrenRunner::ChildrenRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;

protected:
    size_t curvesNeeded() const override { return 3; }
};

// Three curves, of which x and y count: the anchored position.
class UICurveChildrenAnchoredPosition : public ChildrenRunner {
public:
    using ChildrenRunner::ChildrenRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;

protected:
    size_t curvesNeeded() const override { return 3; }
};

}  // namespace client
