// What the whole picture does for a moment: it blurs away from the middle, darkens at the edges, focuses close up,
// wavers.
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

// A blur that swells, holds and fades, over whatever other blur there is. Startup() plays it, also anew.
class RadialBlurAnimation : public Component {
public:
    float StrengthStart = 0, StrengthMid = 0.1f, StrengthEnd = 0;
    Ease StrengthStartEase = Ease::OutQuad, StrengthEndEase = Ease::OutQuad;
    float StrengthStartDuration = 1, StrengthMidDuration = 1, StrengthEndDuration = 1;
    float Sharpness = 40, Darkness = 35;

    // That of a camera, which gets one if need be. A blur of its own goes on afterwards.
    static RadialBlurAnimation& On(SceneObject& camera);
    void Startup();
    int starts() const { return starts_; }
    void Stop(int start);  // unless another one has begun since
    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(RadialBlurAnimation, (Component),
                         (StrengthStart, StrengthMid, StrengthEnd, StrengthStartEase, StrengthEndEase,
                          StrengthStartDuration, StrengthMidDuration, StrengthEndDuration, Sharpness, Darkness,
                          Startup),
                         (), ())

private:
    enum class eStep { eNone, eStart, eMid, eEnd };
    // How far the step is; none when it is over, and the next one begins.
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
    AnimationCurve centerCurveX, centerCurveY, intensityCurve;  // over 0 to 1
    void OnUpdate(VignetteSettings& component, float t) const;
    BOOST_DESCRIBE_CLASS(VignetteCurve, (Asset), (desc, centerCurveX, centerCurveY, intensityCurve), (), ())
};

// Darkens the edges along a curve, then goes back to what the scene wants, if it wants any.
class VignetteAnimation : public Component {
public:
    std::vector<Strong<VignetteCurve>> m_VignetteCurveArray;
    Ref<PostProcessLayer> m_PostProcessLayer;
    Ref<Camera> m_TargetCamera;
    Ref<CameraPostProcessing> m_CinemachinePostProcessing;  // whose profile's vignette it moves
    int m_SceneFastVignetteIndex = -1;                      // which stands after an animation; -1: none

    void StartAnimation(int index, float duration);
    void SetSceneVignette(int index);  // at once, or after the animation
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

    FieldClaim<&PostProcessProfile::vignette> standing_, look_;  // what stays, and what plays over it
    Claim<bool> layerOn_;
    bool wantsLayer_ = false, stays_ = false;
    Strong<VignetteCurve> m_CurrentVignettCurve;
    float m_Durnation = 0, m_TimePass = 0;
};

// Blurs what is far while the camera is close to its target.
class CineMapCameraDOFControl : public Component {
public:
    // Where the focus is set: for the whole picture, for the virtual camera, or in a volume that is on only then.
    enum class CameraMode { CineMapCamera = 0, CinemachineVirtualCamera = 1, PostProcessVolume = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(CameraMode, CineMapCamera, CinemachineVirtualCamera, PostProcessVolume)
    CameraMode m_CameraMode = CameraMode::CineMapCamera;
    Ref<VirtualCamera> m_Owner;
    Ref<FramingFollower> m_FramingTransposer;  // the owner's, when none is set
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
    FieldClaim<&PostProcessProfile::depthOfField> focus_;  // others use the same profile
};

// The picture wavers, as under water or in a dream.
class CineMapCameraColorfulEffect : public Component {
public:
    bool m_EnableWiggle = false;
    float m_WiggleAmplitude = 0.01f, m_WiggleFrequency = 12, m_WiggleSpeed = 1;
    // The quality tier's word, for all of them.
    static void OnQualitySettingsChange(bool tierEnablesPostEffect);
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(CineMapCameraColorfulEffect, (Component),
                         (m_EnableWiggle, m_WiggleAmplitude, m_WiggleFrequency, m_WiggleSpeed), (), ())

private:
    void Enable() const;
    static inline bool m_QualityEnablePostEffect = false;
    static inline Signal<void()> qualityChanged;
};

}  // namespace client
