#include "client/ui/transitions/runners/UICurveFadeAndTranslation.h"

#include "engine/core/SceneObject.h"

namespace client {

bool UICurveFadeAndTranslation::Find(UITransitionBriskBehaviour& owner) {
    m_TargetTransform = &RectTransform::Of(owner.sceneObject());
    m_CanvasGroup = &owner.sceneObject().GetOrAddComponent<CanvasGroup>();
    return true;
}

void UICurveFadeAndTranslation::OnUpdate(UITransitionBriskBehaviour& owner, float time) {
    time = std::clamp(time, 0.0f, 1.0f);
    const Vec2 now = m_TargetTransform->anchoredPosition();
    const Vec2 base = std::exchange(m_FirstTimeUpdate, false) ? now : owner.anchoredPosition.xy();
    const Vec2 size = m_TargetTransform->size();
    m_CanvasGroup->SetAlpha(Curve(0, time));
    m_TargetTransform->SetAnchoredPosition({curveConfig->enableHorizontal ? base.x + Curve(1, time) * size.x : now.x,
                                            curveConfig->enableVertical ? base.y + Curve(2, time) * size.y : now.y});
}

void UICurveFadeAndTranslation::OnRecycle(UITransitionBriskBehaviour& owner) {
    UICurveRunner::OnRecycle(owner);
    m_TargetTransform = nullptr;
    m_CanvasGroup = nullptr;
    m_FirstTimeUpdate = false;
}

}  // namespace client
