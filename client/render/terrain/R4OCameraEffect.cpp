#include "client/render/terrain/R4OCameraEffect.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

void R4OCameraEffect::Update() {
    const Transform& place = transform();
    const bool isRight = place.localPosition() == Vec3::zero && place.localRotation() == Quat::identity &&
                         place.localScale() == Vec3::one;
    if (disableOnGUI || isRight || std::exchange(told_, true)) return;
    LogWarning("R4OCameraEffect 局部坐标，旋转必须为0， 局部缩放为1");
}

void R4OCameraSettings::Start() {
    Camera* main = Camera::main();
    if (!main || sourceCamera.get() == main) return;
    main->farPlane = farClipPlane;
    main->fieldOfView = fieldOfView;
}
void R4OCameraSettings::CopyFromSourceCamera() {
    if (!sourceCamera) return;
    farClipPlane = sourceCamera->farPlane;
    fieldOfView = sourceCamera->fieldOfView;
}

void R4OCameraAvoidColliderRoot::OnAfterSceneExport() {
    for (MeshRenderer* renderer : sceneObject().GetComponentsInChildren<MeshRenderer>(true))
        DestroyImmediate(*renderer);
}

}  // namespace client
