#include "client/scene/camera/CineMapCamera.h"

#include "client/frame/GameFrame.h"
#include "client/frame/config/SceneDefault.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/render/R4OSystem.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/scene/SceneModel.h"
#include "client/scene/camera/SwitchScene.h"
#include "client/scene/live/MapManager.h"

namespace client {

void CineMapCamera::Awake() {
    if (s_Instance) {
        LogError("场景镜头只能有一个,请删除{}", name());
        return sceneObject().SetActive(false);
    }
    s_Instance = this;
    FindParts();
    m_CameraStateModule = std::make_unique<CameraStateModule>(ChildCamera.get());
    m_CameraStateModule->onCameraEnableChanged = [this](bool flag) { OnCameraEnableChanged(flag); };
    MapCameraLocator::SetMapCamera(this);
    GameFrame::SetMainMapCameraRoot(this);
    R4OSupportSystem::SetTargetMapCameraTransform(&transform());
    // shadows are still paused if the previous map's camera was disabled when it was destroyed
    ShadowMgr::OnMapCameraEnabled(true);
}

void CineMapCamera::FindParts() {
    if (sceneObject().tag() == "Untagged") sceneObject().SetTag("MainCameraRoot");
    if (!ChildCamera) ChildCamera = sceneObject().GetComponentInChildren<Camera>();
    if (ChildCamera) {
        ChildCamera->cullingMask &= ~SceneDefault::SCENE_INVISIBLE_MASK();
        ChildCamera->transform().SetLocalRotation(Quat::identity);
        ChildCamera->transform().SetLocalPosition(Vec3::zero);
        if ((grayScale = ChildCamera->GetComponent<GrayscaleEffect>())) grayScale->SetEnabled(false);
    }
    if (defaultVcam) {
        if (!m_Pov) m_Pov = defaultVcam->GetComponent<OrbitAim>();
        if (!m_FramingTransposer) m_FramingTransposer = defaultVcam->GetComponent<FramingFollower>();
    }
    if (CameraBrain* brain = sceneObject().GetComponentInChildren<CameraBrain>())
        brain->cameraActivated.Add({this, &CineMapCamera::OnCameraActivatedAction});
    ShowPostEffects(GetEnablePosEffect());
}

void CineMapCamera::OnDestroy() {
    if (s_Instance.get() == this) GameFrame::SetMainMapCameraRoot(nullptr);
}

// ---- the orbit

// Also interrupts a turn back behind the hero, which would lead away from the new direction at once.
static void Set(OrbitAxis& axis, float value) {
    if (!std::isfinite(value)) return;
    axis.value = value;
    axis.idle = 0;
}
void CineMapCamera::SetXAxisValue(float value) {
    if (m_Pov) Set(m_Pov->horizontal, value);
}
void CineMapCamera::SetYAxisValue(float value) {
    if (m_Pov) Set(m_Pov->vertical, value);
}

// ---- blends and shakes

void CineMapCamera::SetDefaultBlend(BlendStyle style, float time, const AnimationCurve& customCurve) {
    if (!CameraRig::brains().empty()) CameraRig::brains().front()->defaultBlend = {style, time, customCurve};
}

void CineMapCamera::StartBlend(const Transform& cam, float duration, int ease) {
    const bool cut = !(duration > 0);
    SetDefaultBlend(cut ? BlendStyle::Cut : BlendStyle::EaseOut, cut ? 0 : duration);
    if (CameraRig::cameras().empty()) return;
    VirtualCamera& live = *CameraRig::cameras().front();
    // If the map has a virtual camera for this place, the view returns to it.
    MapResInfo* info = nullptr;
    if (!MapManager::TryGetMapResInfo(info) || !info->HasVirtualCamera(live)) live.SetPriority(0);
    // Earlier blends may have left other cameras at 0, too.
    if (defaultVcam && defaultVcam->priority() == 0) defaultVcam->MoveAhead();
    if (CameraRig::cameras().front() != &live) return live.ForcePlacement(cam.position(), cam.rotation());
    // No other virtual camera takes over, so the view returns to this one, which must keep its own direction.
    if (CameraRig::brains().empty()) return;
    CameraPose from{cam.position(), cam.rotation(), live.lens};
    if (const Camera* shown = cam.GetComponent<Camera>()) from.lens.fieldOfView = shown->fieldOfView;
    CameraBrain& brain = *CameraRig::brains().front();
    brain.BlendFrom(from, brain.defaultBlend);
}

void CineMapCamera::OnCameraActivatedAction(VirtualCamera* activeCamera, VirtualCamera* activeCameraPreviousFrame) {
    const std::vector<Ref<Component>> processors = switchVirtualCameraProcessors;
    for (const Ref<Component>& each : processors)
        if (auto* processor = dynamic_cast<SwitchVirtualCameraInterface*>(each.get()))
            processor->OnSwitchVirtualCameraAction(activeCamera, activeCameraPreviousFrame);
}

ImpulseSource* CineMapCamera::GetSource(const std::string& impulseSourceName) const {
    for (const Ref<ImpulseSource>& source : impulseSources)
        if (source && !impulseSourceName.empty() && source->name() == impulseSourceName) return source.get();
    return impulseSources.empty() ? nullptr : impulseSources.front().get();
}

void CineMapCamera::GenerateImpulse(const std::string& name, const Vec3& position, const Vec3& velocity,
                                    float attackTime, float sustainTime, float decayTime) {
    ImpulseSource* source = GetSource(name);
    if (!source) return;
    source->attackTime = attackTime;
    source->sustainTime = sustainTime;
    source->decayTime = decayTime;
    source->GenerateImpulse(position, velocity);
}
void CineMapCamera::GenerateImpulse(const std::string& name, const Vec3& velocity) {
    if (ImpulseSource* source = GetSource(name)) source->GenerateImpulse(velocity);
}

// ---- the camera table

const camera_config* CineMapCamera::SetMapCameraParams(int cameraId, bool storeValue) {
    const camera_config* row = SceneModel::Instance().cameraConfig().Get(cameraId);
    if (row && storeValue) StoredCameraParamsID = cameraId;
    return row;
}
void CineMapCamera::RestoreDefaultCameraParams() {
    SetMapCameraParams(SceneModel::Instance().current_camera_param_id(), true);
}
void CineMapCamera::RestoreStoredCameraParams() {
    if (StoredCameraParamsID < 0) return RestoreDefaultCameraParams();
    SetMapCameraParams(StoredCameraParamsID, false);
}

// ---- post effects

void CineMapCamera::OnQualityChange(bool tierEnablesPostEffect) {
    enablePostEffectWithSetting = tierEnablesPostEffect;
    if (s_Instance) s_Instance->ShowPostEffects(GetEnablePosEffect());
}

void CineMapCamera::OnCameraEnableChanged(bool flag) {
    if (inputAxisProvider) inputAxisProvider->enableInput = flag;
    ShowPostEffects(flag && GetEnablePosEffect());
    ShadowMgr::OnMapCameraEnabled(flag);
}

void CineMapCamera::ShowPostEffects(bool show) {
    if (!postProcessLayer) return;
    postProcessLayer->SetEnabled(show);
    // The detector needs the same setting, because it would otherwise enable the layer again.
    if (auto* detector = postProcessLayer->GetComponent<ActiveVolumeDetector>())
        detector->enablePostProcessLayer = show;
}

void CineMapCamera::SetGrayScaleEnable(bool flag) {
    if (grayScale) grayScale->SetEnabled(flag);
}
void CineMapCamera::EnableSwitchSceneEffect() {
    if (auto* effect = sceneObject().GetComponentInChildren<SwitchScene>(true)) effect->EnableEffect();
}

// ---- the developers' console

void CineMapCamera::OnRemoteControlMouseWheel(float wheelValue, float zoomSpeed) {
    if (auto* touch = sceneObject().GetComponentInChildren<CineMapCameraEasyTouchInputAxisProvider>())
        touch->OnRemoteControlMouseWheel(wheelValue, zoomSpeed);
}
void CineMapCamera::OnRemoteControlAngleChange(float x, float y, float scaleX, float scaleY) {
    if (auto* touch = sceneObject().GetComponentInChildren<CineMapCameraEasyTouchInputAxisProvider>())
        touch->OnRemoteControlAngleChange(x, y, scaleX, scaleY);
}

}  // namespace client
