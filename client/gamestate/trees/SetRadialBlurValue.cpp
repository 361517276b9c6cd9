#include "client/gamestate/trees/SetRadialBlurValue.h"

#include "client/frame/GameFrame.h"
#include "client/frame/config/OptionInterface.h"

namespace client {

void SetRadialBlurValue::Begin() {
    Camera* camera = GameFrame::mainMapCamera();
    if (!OptionInterface::CameraEffects_SupportRadialBlur || !camera || !camera->sceneObject().activeInHierarchy())
        return;
    auto& animation = RadialBlurAnimation::On(camera->sceneObject());
    m_RadialBlur = camera->GetComponent<RadialBlurEffect>();
    if (!m_RadialBlur) return;
    const RadialBlurClaim::Values look{quality, samples, center, enableVignette, sharpness, darkness};
    if (completeRestoreFog)
        look_.Set(m_RadialBlur->look(), look);
    else
        m_RadialBlur->look() = look;
    animation.StrengthStart = strengthStart;
    animation.StrengthMid = strengthMid;
    animation.StrengthEnd = strengthEnd;
    animation.StrengthStartEase = strengthStartEase;
    animation.StrengthEndEase = strengthEndEase;
    animation.StrengthStartDuration = strengthStartDuration;
    animation.StrengthMidDuration = strengthMidDuration;
    animation.StrengthEndDuration = strengthEndDuration;
    animation.Sharpness = sharpness;
    animation.Darkness = darkness;
    animation.Startup();
    animation_ = &animation;
    start_ = animation.starts();
}

void SetRadialBlurValue::TreeEnd() {
    look_.End();
    if (completeRestoreFog && animation_) animation_->Stop(start_);
}

}  // namespace client
