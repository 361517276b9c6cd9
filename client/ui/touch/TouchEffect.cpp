#include "client/ui/touch/TouchEffect.h"

#include "engine/ui/InterfaceTweens.h"

namespace client {

void TouchEffect::Zoom(bool in) {
    isLarge_ = in;
    zoom_.Kill();
    zoom_ = InterfaceTweens::ScaleShown(transform(), Vec3::one * (in ? doActionScale : recoverSize),
                                        in ? doDownTime : doUpTime);
}
void TouchEffect::OnDestroy() {
    Tweens::KillAll({.target = &transform()});
}

}  // namespace client
