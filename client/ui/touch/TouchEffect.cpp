#include "client/ui/touch/TouchEffect.h"

#include "client/ui/transitions/tweens/TouchDoTweenEvent.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void TouchEffect::Zoom(bool in) {
    isLarge_ = in;
    zoom_.Kill();
    zoom_ = InterfaceTweens::ScaleShown(transform(), Vec3::one * (in ? doActionScale : recoverSize),
                                        in ? doDownTime : doUpTime);
}
void TouchEffect::Rest(Transform& element) {
    const auto* press = element.GetComponent<TouchDoTweenEvent>();
    if (press && press->Scales(element)) press->doTweenAnimation->tween().Rewind();
    auto* effect = element.GetComponent<TouchEffect>();
    if (!effect || !effect->isZoomed()) return;
    effect->isLarge_ = false;
    effect->zoom_.Kill();
    if (element.localScale() != Vec3::zero) element.SetLocalScale(Vec3::one * effect->recoverSize);
}
void TouchEffect::OnDestroy() {
    Tweens::KillAll({.target = &transform()});
}

}  // namespace client
