#include "client/scene/camera/CameraPictureEffects.h"

#include "client/frame/GameFrame.h"
#include "client/frame/config/OptionInterface.h"
#include "client/render/image/VintageEffect.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace client {

// ---- radial blur

RadialBlurAnimation& RadialBlurAnimation::On(SceneObject& camera) {
    if (auto* present = camera.GetComponent<RadialBlurAnimation>()) return *present;
    return camera.AddComponent<RadialBlurAnimation>(
        [&](RadialBlurAnimation& made) { made.mRadialBlur = camera.GetComponent<RadialBlurEffect>(); });
}
// Finds the radial blur on the same object or adds one, and disables it until the animation plays.
void RadialBlurAnimation::Awake() {
    if (mRadialBlur) return;
    RadialBlurEffect* blur = GetComponent<RadialBlurEffect>();
    const bool isSupported = OptionInterface::CameraEffects_SupportRadialBlur;
    if (!blur && isSupported) blur = &sceneObject().AddComponent<RadialBlurEffect>();
    if (blur) blur->SetEnabled(false);
    if (!isSupported) return SetEnabled(false);
    mRadialBlur = blur;
}

void RadialBlurAnimation::Startup() {
    if (!mRadialBlur) Awake();  // the player may have switched the effect on in the options since
    if (!mRadialBlur) return;
    mTimePassed = 0;
    mStep = eStep::eStart;
    ++starts_;
    SetEnabled(true);
    ClaimSwitch(on_, *mRadialBlur, true);
    Show(StrengthStart);
}
void RadialBlurAnimation::Stop(int start) {
    if (start != starts_) return;
    mStep = eStep::eNone;
    on_.End();
    look_.End();
    SetEnabled(false);
}
void RadialBlurAnimation::Show(float strength) {
    look_.Set(std::tie(mRadialBlur->strength, mRadialBlur->sharpness, mRadialBlur->darkness),
              {strength, Sharpness, Darkness});
}

std::optional<float> RadialBlurAnimation::Pass(float duration, eStep next) {
    mTimePassed += Time::delta();
    if (duration > 0 && mTimePassed <= duration) return mTimePassed / duration;
    mTimePassed = 0;
    mStep = next;
    return std::nullopt;
}

void RadialBlurAnimation::Update() {
    if (!mRadialBlur) return;
    auto blend = [](float from, float to, Ease ease, float share) {
        return from + (to - from) * Evaluate(ease, share);
    };
    switch (mStep) {
        case eStep::eNone:
            return Stop(starts_);
        case eStep::eStart:
            if (auto share = Pass(StrengthStartDuration, eStep::eMid))
                Show(blend(StrengthStart, StrengthMid, StrengthStartEase, *share));
            return;
        case eStep::eMid:
            Pass(StrengthMidDuration, eStep::eEnd);
            return;
        case eStep::eEnd:
            if (auto share = Pass(StrengthEndDuration, eStep::eNone))
                Show(blend(StrengthMid, StrengthEnd, StrengthEndEase, *share));
            return;
    }
}

// ---- vignette

void VignetteCurve::OnUpdate(VignetteSettings& component, float t) const {
    component.center.value = {centerCurveX.Evaluate(t), centerCurveY.Evaluate(t)};
    component.intensity.value = intensityCurve.Evaluate(t);
}

const VignetteCurve* VignetteAnimation::Curve(int index) const {
    return index >= 0 && index < int(m_VignetteCurveArray.size()) ? m_VignetteCurveArray[size_t(index)].get() : nullptr;
}

VignetteSettings* VignetteAnimation::Vignette() const {
    PostProcessProfile* profile = m_CinemachinePostProcessing ? m_CinemachinePostProcessing->profile.get() : nullptr;
    return profile && profile->vignette ? &*profile->vignette : nullptr;
}

void VignetteAnimation::Apply(const VignetteCurve* curve, float t) {
    if (!curve || !HasComponents()) return;
    VignetteSettings now = *Vignette();
    now.enabled.value = true;
    curve->OnUpdate(now, t);
    look_.Set(*m_CinemachinePostProcessing->profile, now);
}

void VignetteAnimation::Show(int index) {
    m_CurrentVignettCurve = m_VignetteCurveArray[size_t(index)];
    if (m_PostProcessLayer) ClaimSwitch(layerOn_, *m_PostProcessLayer, true);
    WantLayer(true);
    Apply(m_CurrentVignettCurve.get(), 0);
}

void VignetteAnimation::StartAnimation(int index, float duration) {
    if (!m_TargetCamera || !m_TargetCamera->activeAndEnabled() || !HasComponents() || !m_PostProcessLayer) return;
    if (!Curve(index)) return LogWarning("there is no vignette {} on {}", index, name());
    m_TimePass = 0;
    m_Durnation = duration;
    Show(index);
    if (duration > 0) return SetEnabled(true);
    // A vignette without a duration stays until this component is destroyed. It must be released then, because the
    // profile outlives the map.
    stays_ = true;
    standing_.Set(*m_CinemachinePostProcessing->profile, *Vignette());
    look_.End();
    m_PostProcessLayer->SetEnabled(true);
    layerOn_.End();
}

// Keeps the post-process layer enabled while a vignette is shown. On low quality tiers the ActiveVolumeDetector beside
// it would otherwise disable the layer in the same frame.
void VignetteAnimation::WantLayer(bool wanted) {
    if (std::exchange(wantsLayer_, wanted) == wanted || !m_PostProcessLayer) return;
    if (auto* detector = m_PostProcessLayer->GetComponent<ActiveVolumeDetector>())
        detector->wantedBy += wanted ? 1 : -1;
}

void VignetteAnimation::End() {
    layerOn_.End();
    look_.End();
    WantLayer(stays_);
}
void VignetteAnimation::OnDestroy() {
    stays_ = false;
    standing_.End();
    End();
}

void VignetteAnimation::SetSceneVignette(int index) {
    m_SceneFastVignetteIndex = index;
    if (!HasComponents() || (enabled() && m_Durnation > 0)) return;
    Curve(index) ? Show(index) : End();
}

void VignetteAnimation::Update() {
    if (m_Durnation <= 0 || !HasComponents()) return;
    m_TimePass += Time::delta();
    const float share = m_TimePass / m_Durnation;
    if (share < 1) return Apply(m_CurrentVignettCurve.get(), share);
    SetEnabled(false);
    SetSceneVignette(m_SceneFastVignetteIndex);
}

// ---- depth of field

void CineMapCameraDOFControl::Start() {
    if (!m_Owner) return SetEnabled(false);
    if (!m_FramingTransposer) m_FramingTransposer = m_Owner->GetComponent<FramingFollower>();
    if (!m_FramingTransposer) return SetEnabled(false);
    if (m_CameraMode == CameraMode::PostProcessVolume) {
        if (m_DistanceDOFPostProcessVolume) m_DistanceDOFPostProcessVolume->SetEnabled(false);
        return;
    }
    if (m_CameraMode == CameraMode::CinemachineVirtualCamera) {
        m_CinemachinePostProcessing = m_Owner->GetComponent<CameraPostProcessing>();
        return SetEnabled(bool(m_CinemachinePostProcessing));
    }
    Camera* camera = GameFrame::mainCamera() ? GameFrame::mainCamera() : Camera::main();
    if (camera) m_PostProcessLayer = camera->GetComponent<PostProcessLayer>();
    SetEnabled(bool(m_PostProcessLayer));
}

void CineMapCameraDOFControl::LateUpdate() {
    if (!m_FramingTransposer) return;
    const bool close =
        m_FramingTransposer->distance < m_FramingTransposer->minimumDistance + minimumDistanceLengthOffset;
    if (m_CameraMode == CameraMode::PostProcessVolume) {
        if (!m_DistanceDOFPostProcessVolume || m_DistanceDOFPostProcessVolume->enabled() == close) return;
        m_DistanceDOFPostProcessVolume->SetEnabled(close);
    } else if (PostProcessProfile* profile = Profile(); profile && profile->depthOfField) {
        DepthOfFieldSettings now = *profile->depthOfField;
        now.enabled.value = close;
        focus_.Set(*profile, now);
    }
}
void CineMapCameraDOFControl::OnDisable() {
    focus_.End();
    if (m_CameraMode == CameraMode::PostProcessVolume && m_DistanceDOFPostProcessVolume)
        m_DistanceDOFPostProcessVolume->SetEnabled(false);
}

PostProcessProfile* CineMapCameraDOFControl::Profile() const {
    if (m_CameraMode == CameraMode::CinemachineVirtualCamera)
        return m_CinemachinePostProcessing ? m_CinemachinePostProcessing->profile.get() : nullptr;
    return m_PostProcessLayer ? m_PostProcessLayer->globalProfile.get() : nullptr;
}

// ---- wiggle

void CineMapCameraColorfulEffect::OnQualitySettingsChange(bool tierEnablesPostEffect) {
    m_QualityEnablePostEffect = tierEnablesPostEffect;
    qualityChanged.Fire();
}

void CineMapCameraColorfulEffect::Enable() const {
    Camera* camera = GameFrame::mainCamera();
    WiggleEffect* wiggle = camera ? camera->GetComponent<WiggleEffect>() : nullptr;
    if (!wiggle) return;
    wiggle->SetEnabled(m_EnableWiggle && m_QualityEnablePostEffect);
    wiggle->amplitude = m_WiggleAmplitude;
    wiggle->speed = m_WiggleSpeed;
    wiggle->frequency = m_WiggleFrequency;
}
void CineMapCameraColorfulEffect::OnEnable() {
    qualityChanged.AddUnique({this, &CineMapCameraColorfulEffect::Enable});
    Enable();
}
void CineMapCameraColorfulEffect::OnDisable() {
    qualityChanged.Remove({this, &CineMapCameraColorfulEffect::Enable});
    Camera* camera = GameFrame::mainCamera();
    if (!camera) return;
    if (auto* wiggle = camera->GetComponent<WiggleEffect>()) wiggle->SetEnabled(false);
    if (auto* vintage = camera->GetComponent<VintageEffect>()) vintage->SetEnabled(false);
    qualityChanged.Fire();  // lets another enabled component of this type apply its effects again
}

}  // namespace client
