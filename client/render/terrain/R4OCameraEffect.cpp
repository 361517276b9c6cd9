#include "client/render/terrain/R4OCameraEffect.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Render.h"
#include "engine/render/Renderer.h"

namespace client {

void R4OCameraEffect::OnGUI() {
    const Transform& place = transform();
    const bool isRight = place.localPosition().sqrLength() < 1e-10f &&
                         (place.localScale() - Vec3::one).sqrLength() < 1e-10f &&
                         Dot(place.localRotation(), Quat::identity) > 0.999999f;
    if (disableOnGUI || isRight) return;
    color = Color::red;
    Space(float(Render::screenHeight()) - 24);
    Box("R4OCameraEffect 局部坐标，旋转必须为0， 局部缩放为1");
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
