/*
 * Gives the interface a camera of its own that draws just the interface layer, and makes screens
 * for it: ScreenBefore moves a canvas to that layer, without which the camera's mask would leave
 * it out, and ties it to the camera.
 */
#include "sample/scenes/InterfaceEye.h"

#include "sample/scenes/Skin.h"

namespace sample {

Camera& InterfaceEye() {
    SceneObject& object = SceneObject::Create("UICamera");
    object.transform().SetPosition({0, 0, -500});
    return object.AddComponent<Camera>([](Camera& camera) {
        camera.orthographic = true;
        camera.depth = 50;
        camera.cullingMask = 1 << interfaceLayer;
        // Clearing depth alone keeps the picture painted by cameras of lower depth beneath the
        // interface.
        camera.clearFlags = CameraClearFlags::Depth;
    });
}

Transform& ScreenBefore(Camera& eye, const std::string& name) {
    Canvas& canvas = *Screen(name).GetComponent<Canvas>();
    canvas.sceneObject().SetLayer(interfaceLayer);
    canvas.SetCamera(&eye);
    canvas.SetKind(CanvasKind::Camera);
    return canvas.rectTransform();
}

}  // namespace sample
