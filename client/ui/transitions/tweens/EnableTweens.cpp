#include "client/ui/transitions/tweens/EnableTweens.h"

#include "engine/ui/InterfaceTweens.h"

namespace client {

void EnableTween::OnEnable() {
    if (!config) return;
    m_Tweener = Begin();
    m_Tweener.SetEase(config->easeFunc).SetDelay(std::max(config->delay, 0.0f));
}

Tween UITransitionDOTweenCanvasGroupAlpha::Begin() {
    if (!target) target = GetComponent<CanvasGroup>();
    if (!target) return {};
    target->SetAlpha(config->fromValue.x);
    return InterfaceTweens::Fade(*target, config->toValue.x, config->duration);
}

Tween UITransitionDOTweenScale::Begin() {
    transform().SetLocalScale(config->fromValue);
    return Tweens::Scale(transform(), config->toValue, config->duration);
}

}  // namespace client
