#include "client/ui/touch/TouchEffect.h"

#include "engine/tween/Tween.h"

namespace client {

void TouchEffect::ZoomIn() {
    Tweens::Scale(transform(), Vec3::one * doActionScale, doDownTime);
}
void TouchEffect::ZoomOut() {
    Tweens::Scale(transform(), Vec3::one * recoverSize, doUpTime);
}
void TouchEffect::OnDestroy() {
    Tweens::KillAll({.target = &transform()});
}

}  // namespace client
