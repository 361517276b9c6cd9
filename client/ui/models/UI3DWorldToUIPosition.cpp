#include "client/ui/models/UI3DWorldToUIPosition.h"

#include "client/frame/GameFrame.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void UI3DWorldToUIPosition::Awake() {
    if (!targetUINode) targetUINode = &RectTransform::Of(sceneObject());
    if (targetUICamera) return;
    const Canvas* canvas = Canvas::Above(*targetUINode);
    targetUICamera = uiCameraIndex != -1 ? GameFrame::UICamera.GetCamera(uiCameraIndex)
                     : canvas            ? canvas->camera()
                                         : nullptr;
}

void UI3DWorldToUIPosition::LateUpdate() {
    if (!m_ShouldUpdate) return;
    if (!targetUINode) {
        m_ShouldUpdate = false;
        return;
    }
    if (!target3DNode || !target3DCamera) FindTargets();
    if (!target3DNode || !target3DCamera) return;
    const std::optional<Vec3> place = PlaceOnCanvas();
    if (!place) return;
    targetUINode->SetPosition(resetZPositionToZero ? Vec3{place->x, place->y, 0} : *place);
    m_ShouldUpdate = !snapOnce;
    if (std::exchange(m_FirstSnap, false)) m_OnFirstSnap.Invoke();
}

void UI3DWorldToUIPosition::FindTargets() {
    std::vector<UI3DWorldToUIAnchor*> anchors;
    if (rootType == RootType::eScene)
        anchors = SceneObject::FindComponents<UI3DWorldToUIAnchor>();
    else if (uiActorScene)
        anchors = uiActorScene->GetComponentsInChildren<UI3DWorldToUIAnchor>();
    for (UI3DWorldToUIAnchor* anchor : anchors) {
        if (anchor->name() == cameraPathName) target3DCamera = anchor->GetComponent<Camera>();
        if (anchor->name() == nodePathName) target3DNode = &anchor->transform();
    }
}

// Returns the object's position on the canvas, or nullopt if the object is behind the camera, since the projection
// would mirror it to the front.
std::optional<Vec3> UI3DWorldToUIPosition::PlaceOnCanvas() const {
    const Vec3 screen = target3DCamera->WorldToScreen(target3DNode->position());
    if (screen.z < 0) return std::nullopt;
    return ScreenPlace::ToWorld(*targetUINode, screen.xy(), targetUICamera.get());
}

}  // namespace client
