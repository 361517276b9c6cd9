#include "client/gamestate/trees/SetRadialBlurValue.h"

#include "client/frame/GameFrame.h"
#include "client/frame/config/OptionInterface.h"
#include "client/scene/camera/CameraPictureEffects.h"

namespace client {

SetRadialBlurValue::Look SetRadialBlurValue::LookOf(const RadialBlurEffect& blur) {
    return {blur.strength, blur.quality, blur.samples, blur.center, blur.enableVignette, blur.sharpness, blur.darkness};
}
void SetRadialBlurValue::Apply(RadialBlurEffect& blur, const Look& look) {
    blur.strength = look.strength;
    blur.quality = look.quality;
    blur.samples = look.samples;
    blur.center = look.center;
    blur.enableVignette = look.enableVignette;
    blur.sharpness = look.sharpness;
    blur.darkness = look.darkness;
}

void SetRadialBlurValue::Begin() {
    before_.reset();
    Camera* camera = GameFrame::mainMapCamera();
    if (!OptionInterface::CameraEffects_SupportRadialBlur || !camera || !camera->sceneObject().activeInHierarchy())
        return;
    const auto* own = camera->GetComponent<RadialBlurEffect>();
    m_RadialBlurEnable = own && own->enabled();  // a new animation switches it off
    auto& animation = camera->sceneObject().GetOrAddComponent<RadialBlurAnimation>();
    m_RadialBlur = camera->GetComponent<RadialBlurEffect>();
    if (!m_RadialBlur) return;
    if (completeRestoreFog) before_ = LookOf(*m_RadialBlur);
    Apply(*m_RadialBlur, {m_RadialBlur->strength, quality, samples, center, enableVignette, sharpness, darkness});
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
}

void SetRadialBlurValue::TreeEnd() {
    if (before_ && m_RadialBlur) {
        Apply(*m_RadialBlur, *before_);
        m_RadialBlur->SetEnabled(m_RadialBlurEnable);
    }
    before_.reset();
}

}  // namespace client
