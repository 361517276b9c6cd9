// Transitions of an object's children, which fade, grow or move in one after the other.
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
    int m_ChildCount = 0;  // number of children at initialisation
};

// Needs one curve: the children's alpha.
class UICurveChildrenFader : public ChildrenRunner {
public:
    using ChildrenRunner::ChildrenRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;
    static void ApplyChildrenFader(const UITransitionBriskBehaviour& owner, const AnimationCurve& alpha, float time,
                                   const Transform& target);

protected:
    size_t curvesNeeded() const override { return 1; }
};

// Needs three curves: the children's scale in x, y and z.
class UICurveChildrenScaler : public ChildrenRunner {
public:
    using ChildrenRunner::ChildrenRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;

protected:
    size_t curvesNeeded() const override { return 3; }
};

// Moves the children. Needs three curves for their anchored position; only x and y are used.
class UICurveChildrenAnchoredPosition : public ChildrenRunner {
public:
    using ChildrenRunner::ChildrenRunner;
    void OnUpdate(UITransitionBriskBehaviour& owner, float time) override;

protected:
    size_t curvesNeeded() const override { return 3; }
};

}  // namespace client
