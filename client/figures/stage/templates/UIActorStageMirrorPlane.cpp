#include "client/figures/stage/templates/UIActorStageMirrorPlane.h"

#include "client/figures/stage/UIActorScene.h"

namespace client {

const Camera* MirrorReflection::Eye() const {
    return m_TargetCamera && m_TargetCamera->activeAndEnabled() ? m_TargetCamera.get() : nullptr;
}

void MirrorReflection::LateUpdate() {
    clipPlaneOffset = m_ClipPlaneOffset;
    R4OGlassPlane::LateUpdate();
}

void UIActorStageMirrorPlane::Start() {
    if (!m_NameTag.empty()) m_NameTagRegex.emplace(m_NameTag);
}

void UIActorStageMirrorPlane::Update() {
    if (!m_TargetMirror) return;
    SceneObject& mirror = m_TargetMirror->sceneObject();
    const auto* actorScene = sceneObject().GetComponentInParent<UIActorScene>();
    if (!actorScene) return mirror.SetActive(false);
    DetectCamera(*actorScene);
    if (m_TargetMirror->m_TargetCamera) mirror.SetActive(true);
}

void UIActorStageMirrorPlane::DetectCamera(const UIActorScene& actorScene) {
    if (m_CameraDetectMode == CameraDetectMode::UIActorSceneCamera)
        m_TargetMirror->m_TargetCamera = actorScene.GetUIActorCamera();
    if (m_CameraDetectMode != CameraDetectMode::UIActorSceneRuntimeBackgroundCamera) return;
    for (const auto* each :
         actorScene.sceneObject().GetComponentsInChildren<UIActorSceneRuntimeBackgroundSetting>(true))
        if (m_NameTag.empty() || (m_NameTagRegex && m_NameTagRegex->IsMatch(each->nameTag()))) {
            m_TargetMirror->m_TargetCamera = each->targetCamera();
            return;
        }
}

void UIActorStageMirrorPlane::BindToUIActorSceneCamera() {
    const auto* actorScene = sceneObject().GetComponentInParent<UIActorScene>();
    if (!actorScene || !m_TargetMirror) return;
    m_TargetMirror->m_TargetCamera = actorScene->GetUIActorCamera();
    m_TargetMirror->sceneObject().SetActive(true);
}

}  // namespace client
