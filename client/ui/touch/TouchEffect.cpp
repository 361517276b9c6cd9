#include "client/ui/touch/TouchEffect.h"

namespace client {

void TouchEffect::Zoom(float scale, float seconds) {
    zoom_.Kill();
    zoom_ = Tweens::Scale(transform(), Vec3::one * scale, seconds);
}
void TouchEffect::OnDestroy() {
    Tweens::KillAll({.target = &transform()});
}

}  // namespace client
