#include "client/ui/touch/TouchEffect.h"

namespace client {

void TouchEffect::Zoom(bool in) {
    isLarge_ = in;
    zoom_.Kill();
    const float size = in ? doActionScale : recoverSize;
    zoom_ = Tweens::To(
        [at = Ref(&transform())] {
            const Vec3& now = at->localScale();
            return Vec4{now.x, now.y, now.z, 0};
        },
        [at = Ref(&transform())](const Vec4& now) {
            if (!IsHidden(*at)) at->SetLocalScale(now.xyz());
        },
        {size, size, size, 0}, in ? doDownTime : doUpTime, &transform());
}
void TouchEffect::OnDestroy() {
    Tweens::KillAll({.target = &transform()});
}

}  // namespace client
