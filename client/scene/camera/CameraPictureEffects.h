// Temporary full-screen effects of the map's camera: radial blur, vignette, depth of field for close-ups, wiggle.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/core/FieldClaim.h"
#include "engine/math/Curve.h"
#include "engine/render/Camera.h"
#include "engine/render/image/ImageEffect.h"
#include "engine/render/rig/CameraPostProcessing.h"
#include "engine/render/rig/RigStages.h"
#include "engine/tween/Ease.h"

namespace client {

// A radial blur that fades in, holds and fades out, on top of any other blur. Startup() plays it from the beginning.
class RadialBlurAnimation : public Component {
public:
    float StrengthStart = 0, StrengthMid = 0.1f, StrengthEnd = 0;
    Ease StrengthStartEase = Ease::OutQuad, StrengthEndEase = Ease::OutQuad;
    float StrengthStartDuration = 1, StrengthMidDuration = 1, StrengthEndDuration = 1;
    float Sharpness = 40, Darkness = 35;

    // Returns the camera's animation, which is added if it is missing. A radial blur that the camera already has
    // continues after the animation.
    static RadialBlurAnimation& On(SceneObject& camera);
    void Startup();
    int starts() const { return starts_; }
    // Stops the animation for which starts() returned `start`. Does nothing if it has been started again since.
    void Stop(int start);
    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(RadialBlurAnimation, (Component),
                         (StrengthStart, StrengthMid, StrengthEnd, StrengthStartEase, StrengthEndEase,
                          StrengthStartDuration, StrengthMidDuration, StrengthEndDuration, Sharpness, Darkness,
                          Startup),
                         (), ())

private:
    enum class eStep { eNone, eStart, eMid, eEnd };
    // Returns the progress of the current step, or an empty value if it has ended and `next` begins.
    std::optional<float> Pass(float duration, eStep next);
    void Show(float strength);

    Ref<RadialBlurEffect> mRadialBlur;
    float mTimePassed = 0;
    eStep mStep = eStep::eNone;
    int starts_ = 0;
    Claim<bool> on_;
    Claims<float, float, float> look_;
};

class VignetteCurve : public Asset {
public:
    std::string desc;
    AnimationCurve centerCurveX, centerCurveY, intensityCurve;  // over the animation's progress, 0 to 1
    void OnUpdate(VignetteSettings& component, float t) const;
    BOOST_DESCRIBE_CLASS(VignetteCurve, (Asset), (desc, centerCurveX, centerCurveY, intensityCurve), (), ())
};

// Plays a vignette along a curve and then returns to the scene's permanent vignette, if it has one.
class VignetteAnimation : public Component {
public:
    std::vector<Strong<VignetteCurve>> m_VignetteCurveArray;
    Ref<PostProcessLayer> m_PostProcessLayer;
    Ref<Camera> m_TargetCamera;
    Ref<CameraPostProcessing> m_CinemachinePostProcessing;  // its profile contains the animated vignette
    int m_SceneFastVignetteIndex = -1;                      // the scene's permanent vignette; -1: none

    void StartAnimation(int index, float duration);
    void SetSceneVignette(int index);  // sets the permanent vignette, which appears now or after the current animation
    bool HasComponents() const { return Vignette() != nullptr; }
    void Update() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(VignetteAnimation, (Component),
                         (m_VignetteCurveArray, m_PostProcessLayer, m_TargetCamera, m_CinemachinePostProcessing,
                          m_SceneFastVignetteIndex, StartAnimation, SetSceneVignette),
                         (), ())

private:
    VignetteSettings* Vignette() const;
    const VignetteCurve* Curve(int index) const;
    void Apply(const VignetteCurve* curve, float t);
    void Show(int index);
    void WantLayer(bool wanted);
    void End();

    // The permanent vignette, and the animation on top of it.
    FieldClaim<&PostProcessProfile::vignette> standing_, look_;
    Claim<bool> layerOn_;
    bool wantsLayer_ = false, stays_ = false;
    Strong<VignetteCurve> m_CurrentVignettCurve;
    float m_Durnation = 0, m_TimePass = 0;
};

// Blurs the background while the camera is close to its target.
class CineMapCameraDOFControl : public Component {
public:
    // Where depth of field is switched on: in the global profile, in the virtual camera's profile, or by enabling a
    // volume.
    enum class CameraMode { CineMapCamera = 0, CinemachineVirtualCamera = 1, PostProcessVolume = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(CameraMode, CineMapCamera, CinemachineVirtualCamera, PostProcessVolume)
    CameraMode m_CameraMode = CameraMode::CineMapCamera;
    Ref<VirtualCamera> m_Owner;
    // provides the camera's distance to the target; if not set, the follower of m_Owner
    Ref<FramingFollower> m_FramingTransposer;
    Ref<PostProcessVolume> m_DistanceDOFPostProcessVolume;
    Ref<PostProcessLayer> m_PostProcessLayer;
    float minimumDistanceLengthOffset = 1;
    void Start() override;
    void LateUpdate() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(CineMapCameraDOFControl, (Component),
                         (m_CameraMode, m_Owner, m_FramingTransposer, m_DistanceDOFPostProcessVolume,
                          m_PostProcessLayer, minimumDistanceLengthOffset),
                         (), ())

private:
    PostProcessProfile* Profile() const;

    Ref<CameraPostProcessing> m_CinemachinePostProcessing;
    FieldClaim<&PostProcessProfile::depthOfField> focus_;  // a claim, because the profile is shared
};

// Makes the picture waver, as under water or in a dream.
class CineMapCameraColorfulEffect : public Component {
public:
    bool m_EnableWiggle = false;
    float m_WiggleAmplitude = 0.01f, m_WiggleFrequency = 12, m_WiggleSpeed = 1;
    // Enables or disables the effects of all components of this type, when the quality tier changes.
    static void OnQualitySettingsChange(bool tierEnablesPostEffect);
    void OnEnable() override;
    void Start() override { Enable(); }  // the scene may have created the map's camera after this component
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(CineMapCameraColorfulEffect, (Component),
                         (m_EnableWiggle, m_WiggleAmplitude, m_WiggleFrequency, m_WiggleSpeed), (), ())

private:
    void Enable() const;
    static inline bool m_QualityEnablePostEffect = false;
    static inline Signal<void()> qualityChanged;
};

}  // namespace client
