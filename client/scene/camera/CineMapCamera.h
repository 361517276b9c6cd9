// The camera that shows the map to the player: a real camera, a virtual camera that follows the local player, and the
// operations that the game needs on both.
//
//     MapCameraLocator::mapCamera()->StartFollow(hero, true);
//     CineMapCamera::Instance()->GenerateImpulse("hit", Vec3::down * 0.4f);       // shakes the camera
//
// There is only one at a time, on the object tagged "MainCameraRoot". Its CameraStateModule decides whether it is
// enabled.
#pragma once

#include "client/frame/contracts/IMapCamera.h"
#include "client/scene/camera/CameraSwitchListeners.h"
#include "client/scene/camera/CineMapCameraInput.h"
#include "client/scene/camera/MapCameraRoot.h"
#include "engine/render/image/ImageEffect.h"
#include "engine/render/image/PostProcess.h"
#include "engine/render/rig/Impulse.h"

namespace client {

class CineMapCamera : public MapCameraRootBase, public IMapCamera {
public:
    Ref<Transform> spot;  // marks a position that the camera looks at
    Ref<VirtualCamera> defaultVcam;
    Ref<PostProcessLayer> postProcessLayer;
    bool m_PostProcessTriggerWithFollowTarget = false;
    std::vector<Ref<ImpulseSource>> impulseSources;  // the first one is the default
    Ref<ImpulseListener> impulseListener;
    Ref<CineMapCameraInputAxisProviderBase> inputAxisProvider;
    Ref<CameraOffset> cameraOffset;
    std::vector<Ref<Component>> switchVirtualCameraProcessors;

    static inline bool enablePostEffect = true;
    // Enables or disables post effects, when the quality tier changes. They are off until the first call.
    static void OnQualityChange(bool tierEnablesPostEffect);
    static bool GetEnablePosEffect() { return enablePostEffectWithSetting && enablePostEffect; }

    static CineMapCamera* Instance() { return s_Instance.get(); }
    void Awake() override;
    void OnDestroy() override;

    // ---- follow and look-at targets
    void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>& target, bool now) override;
    void SetFollowTarget(Transform* target);
    bool GetFollowTarget(Transform*& target) const override;
    void StartFollow(const std::shared_ptr<IGameEntityPtr>& target, bool now) override;
    void StopFollow() override;
    void SetLookAt(Transform* target) { defaultVcam->SetLookAt(target); }
    void SetLookAt(const Vec3& position, bool now) override;
    // Sets the targets of all virtual cameras, except those that define their own.
    static void SetActiveVirtualCameraFollowLookAt(Transform* follow, Transform* lookAt);

    // ---- distance and damping
    float distance() const override { return m_FramingTransposer->distance; }
    void SetDistance(float distance) override { m_FramingTransposer->distance = distance; }
    float cameraDistance() const override { return m_FramingTransposer ? m_FramingTransposer->distance : -1; }
    float maxCameraDistance() const override { return m_FramingTransposer ? m_FramingTransposer->maximumDistance : -1; }
    void SetDistanceOffset(float offset) override { m_FramingTransposer->distanceOffset = offset; }
    void SetBodyDamping(const Vec3& damping);
    void SetDeadZone(float w, float h);
    void SetSoftZone(float w, float h);
    void DOCurveZoom(const AnimationCurve& animationCurve, float duration, float speed) override;
    void ResetCameraPositionNow() override;
    void SetCameraDampingThenRestore(CineMapCameraDampingCurveScriptableObject* cameraDampConfig) override;
    void SetTrackedObjectOffset(const Vec3& offset);
    void SetTrackedObjectOffset(const Vec3& offset, Claim<Vec3>& claim);  // the offset holds until the claim ends
    void ResetTrackedObjectOffset();
    void SetCameraOffset(const Vec3& offset);

    // ---- the orbit
    void SetXAxisValue(float value) override;
    void SetYAxisValue(float value) override;
    void AutoWalkCamera(bool enable, int model) override;
    void SetLockRecenteringState(bool state) override { m_lockRecentering = state; }
    void LockRecentering(bool state, Claim<bool>& claim) override { claim.Set(m_lockRecentering, state); }
    OrbitAim* pov() const { return m_Pov.get(); }
    // sets the orbit that this camera turns from now on; it gets the current recentring settings
    void SetPov(OrbitAim* pov);

    // ---- blends and shakes
    static void SetDefaultBlend(BlendStyle style, float time, const AnimationCurve& customCurve = {});
    void StartBlend(const Transform& cam, float duration, int ease) override;
    // returns the default source if the name is unknown
    ImpulseSource* GetSource(const std::string& impulseSourceName) const;
    void GenerateImpulse(const std::string& name, const Vec3& position, const Vec3& velocity, float attackTime,
                         float sustainTime, float decayTime);
    void GenerateImpulse(const std::string& name, const Vec3& velocity);

    const camera_config* SetMapCameraParams(int cameraId, bool storeValue) override;
    void RestoreDefaultCameraParams() override;
    void RestoreStoredCameraParams() override;

    Camera* targetCamera() const override { return ChildCamera.get(); }
    Transform* cachedTransform() const override { return ChildCamera ? &ChildCamera->transform() : nullptr; }
    CameraStateModule& cameraStateModule() override { return *m_CameraStateModule; }
    void SetGrayScaleEnable(bool flag) override;
    void EnableSwitchSceneEffect() override;
    void OnRemoteControlMouseWheel(float wheelValue, float zoomSpeed) override;
    void OnRemoteControlAngleChange(float x, float y, float scaleX, float scaleY) override;

    BOOST_DESCRIBE_CLASS(CineMapCamera, (MapCameraRootBase),
                         (spot, defaultVcam, postProcessLayer, m_PostProcessTriggerWithFollowTarget, impulseSources,
                          impulseListener, inputAxisProvider, cameraOffset, switchVirtualCameraProcessors,
                          // called by cut-scenes, by name
                          StopFollow, SetDistance, SetDistanceOffset, SetDeadZone, SetSoftZone, ResetCameraPositionNow,
                          ResetTrackedObjectOffset, SetXAxisValue, SetYAxisValue, AutoWalkCamera,
                          SetLockRecenteringState, SetMapCameraParams, RestoreDefaultCameraParams,
                          RestoreStoredCameraParams, SetGrayScaleEnable, EnableSwitchSceneEffect),
                         (), (m_FramingTransposer, m_Pov))

private:
    void FindParts();
    void OnCameraActivatedAction(VirtualCamera* activeCamera, VirtualCamera* activeCameraPreviousFrame);
    void OnCameraEnableChanged(bool flag);
    void ShowPostEffects(bool show);
    void StopDamping();
    Sequence AnimateDamping(Strong<CineMapCameraDampingCurveScriptableObject> curve);

    static inline bool enablePostEffectWithSetting = false;
    static inline Ref<CineMapCamera> s_Instance;
    Ref<FramingFollower> m_FramingTransposer;
    Ref<OrbitAim> m_Pov;
    Ref<GrayscaleEffect> grayScale;
    std::vector<Claim<Vec3>> m_CineMapCameraFollowState;  // tracked-object offsets; the last one applies
    std::unique_ptr<CameraStateModule> m_CameraStateModule;
    SequenceHandle m_SetBodyDampingCoroutine;
    Claim<Vec3> poseDamping_;
    int StoredCameraParamsID = -1;
    Claimed<bool> m_lockRecentering = false;
    bool m_HorizontalRecentering = false, m_VerticalRecentering = false;
};

}  // namespace client
