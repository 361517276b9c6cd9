#include "client/scene/camera/SceneCameras.h"

#include "client/frame/contracts/MapCameraLocator.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/render/Material.h"

namespace client {

void CameraSwitcher::Awake() {
    Camera* own = GetComponent<Camera>();
    if (own && own->enabled()) {
        LogWarning("camera should be disabled");
        own->SetEnabled(false);
    }
    LastMainCamera = Camera::main();
}
void CameraSwitcher::DisableMainCamera() {
    if (!leading_.isClaimed()) leading_ = shown_ = LastMainCamera = Camera::main();
    lead_.Set(leading_, GetComponent<Camera>());
}
void CameraSwitcher::EnableMainCamera() {
    lead_.End();
}

// Switches a camera on or off. The map's camera is switched by its state stack, because other parts of the game may
// need it to be off at the same time.
static void Switch(const Ref<Camera>& camera, bool on) {
    constexpr const char* id = "CameraSwitcher";
    if (!camera) return;
    if (camera.get() != MapCameraLocator::mainMapCamera()) return camera->SetEnabled(on);
    CameraStateModule& states = MapCameraLocator::mapCameraStateModule();
    on ? states.Pop(CameraStateType::CutScene, id) : states.Push(CameraStateType::CutScene, id, false);
}
void CameraSwitcher::Show(const Ref<Camera>& camera) {
    if (camera == shown_) return;
    Switch(camera, true);
    Switch(std::exchange(shown_, camera), false);
}

void SceneBackgroundCamera::Awake() {
    sourceCameraEnabled = source && source->enabled();
}
void SceneBackgroundCamera::LateUpdate() {
    if (!source || !target) return;
    if (source->enabled() != sourceCameraEnabled) {
        sourceCameraEnabled = source->enabled();
        target->SetEnabled(sourceCameraEnabled);
    }
    target->transform().SetPosition(source->transform().position());
    target->transform().SetRotation(source->transform().rotation());
    target->fieldOfView = source->fieldOfView;
    target->nearPlane = std::min(nearClipPlane, source->farPlane);
    target->farPlane = std::max(target->farPlane, target->nearPlane + 100);
}

void RuntimeRenderSettings::SaveCurrentScene() {
    const RenderSettings& now = RenderSettings::active();
    enableFog = now.fog;
    fogMode = now.fogMode;
    fogDensity = now.fogDensity;
    fogColor = now.fogColor;
    fogStartDistance = now.fogStartDistance;
    fogEndDistance = now.fogEndDistance;
}
void RuntimeRenderSettings::ApplyFogSettings() {
    fog_.Set(RenderSettings::active().fogParts(),
             {enableFog, fogColor, fogMode, fogStartDistance, fogEndDistance, fogDensity});
}

Camera* CreateOrSelectSceneCamera::SelectSceneCamera() {
    RemoveDead(s_SelectSceneCameras);
    return s_SelectSceneCameras.empty() ? nullptr : s_SelectSceneCameras.front().get();
}
void CreateOrSelectSceneCamera::Awake() {
    if (!m_IsCreateSceneCamera) s_SelectSceneCameras.emplace_back(GetComponent<Camera>());
}
void CreateOrSelectSceneCamera::OnEnable() {
    if (Camera* scene = m_IsCreateSceneCamera ? SelectSceneCamera() : nullptr) ClaimSwitch(rests_, *scene, false);
}
void CreateOrSelectSceneCamera::OnDestroy() {
    if (!m_IsCreateSceneCamera) std::erase(s_SelectSceneCameras, Ref<Camera>(GetComponent<Camera>()));
}

void SESceneCameraRecorder::Awake() {
    LogError("SESceneCameraRecorder is for editor only name:{}", name());
}

}  // namespace client
