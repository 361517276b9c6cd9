#include "client/cutscene/tracks/cameras/MapCameraClips.h"

#include "client/cutscene/TimelineUtility.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/camera/CineMapCamera.h"

namespace client {

void MapCameraBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object*) {
    if (auto* camera = dynamic_cast<Object*>(MapCameraLocator::mapCamera()))
        ReflectionUtility::InvokeMethod(*camera, methodName, parameters);
}

void GetMapCameraToVariableBehaviour::Store(ClipNode& node) const {
    IMapCamera* camera = MapCameraLocator::mapCamera();
    if (Object* wanted = camera ? Wanted(*camera) : nullptr)
        TimelineUtility::SetTimelineVariable(node.director.get(), variable, wanted);
}
Object* GetMapVirtualCameraToVariableBehaviour::Wanted(IMapCamera& camera) const {
    auto* rig = dynamic_cast<CineMapCamera*>(&camera);
    return rig ? rig->defaultVcam.get() : nullptr;
}

// ---- enabling and disabling the map's camera

void SetMapCameraEnableBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object*) {
    owner_ = node.director ? node.director->instanceId() : 0;
}
// Applies the state to the map's camera, in every frame, because another map with another camera may be loaded
// meanwhile.
void SetMapCameraEnableBehaviour::EachFrame(ClipNode&, const CutSceneFrame&, Object*) {
    m_MapCamera = MapCameraLocator::mapCamera();
    if (m_MapCamera) m_MapCamera->cameraStateModule().Push(CameraStateType::CutScene, owner_, enableCamera);
}
void SetMapCameraEnableBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    if (m_MapCamera) m_MapCamera->cameraStateModule().Pop(CameraStateType::CutScene, owner_);
}

// ---- blending from another camera back to the map's camera

void BlendFromCameraBehaviour::Blend() const {
    IMapCamera* map = MapCameraLocator::mapCamera();
    if (map && m_Camera) map->StartBlend(m_Camera->transform(), duration, int(ease));
}
void BlendFromCameraBehaviour::OnEnter(ClipNode& node, const CutSceneFrame&, Object*) {
    m_IsExecuted = true;
    m_Camera = target.Resolve(node.director.get());
    Blend();
}
void BlendFromCameraBehaviour::EachFrame(ClipNode&, const CutSceneFrame&, Object*) {
    if (executeEveryFrame) Blend();
}
void BlendFromCameraBehaviour::OnDestroy(ClipNode& node, const CutSceneFrame&, Object*) {
    if (!isMustExecute || m_IsExecuted) return;
    m_Camera = target.Resolve(node.director.get());
    Blend();
}

}  // namespace client
