#include "client/ui/transitions/runners/ChildrenRunners.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

namespace client {

bool ChildrenRunner::Find(UITransitionBriskBehaviour& owner) {
    m_TargetTransform = &owner.transform();
    m_ChildCount = m_TargetTransform->childCount();
    return m_ChildCount > 0;
}

void ChildrenRunner::OnRecycle(UITransitionBriskBehaviour& owner) {
    UICurveRunner::OnRecycle(owner);
    m_TargetTransform = nullptr;
    m_ChildCount = 0;
}

void UICurveChildrenFader::OnUpdate(UITransitionBriskBehaviour& owner, float time) {
    ApplyChildrenFader(owner, curves()[0], time, *m_TargetTransform);
}

void UICurveChildrenFader::ApplyChildrenFader(const UITransitionBriskBehaviour& owner, const AnimationCurve& alpha,
                                              float time, const Transform& target) {
    VisitChildren(owner, target, time, target.childCount(), [&](Transform& child, float own) {
        child.sceneObject().GetOrAddComponent<CanvasGroup>().SetAlpha(alpha.Evaluate(own));
    });
}

void UICurveChildrenScaler::OnUpdate(UITransitionBriskBehaviour& owner, float time) {
    VisitChildren(owner, *m_TargetTransform, time, m_ChildCount,
                  [&](Transform& child, float own) { child.SetLocalScale(EvaluateAnimationCurve(curves(), own)); });
}

void UICurveChildrenAnchoredPosition::OnUpdate(UITransitionBriskBehaviour& owner, float time) {
    VisitChildren(owner, *m_TargetTransform, time, m_ChildCount, [&](Transform& child, float own) {
        RectTransform::Of(child.sceneObject()).SetAnchoredPosition(EvaluateAnimationCurve(curves(), own).xy());
    });
}

}  // namespace client
