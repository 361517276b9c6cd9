#include "client/scene/camera/MapCameraRoot.h"

#include "client/frame/config/SceneDefault.h"

namespace client {

MapCameraRootBase::MapCameraRootBase()
    : FrontCameraCulling(1 << SceneDefault::LAYER_ACTOR | 1 << SceneDefault::LAYER_SHADOWCAST) {}

Camera& MapCameraRootBase::MakeFrontCamera() const {
    Camera& front = SceneObject::Create("ActorCamera").AddComponent<Camera>();
    front.fieldOfView = ChildCamera->fieldOfView;
    front.nearPlane = ChildCamera->nearPlane;
    front.farPlane = ChildCamera->farPlane;
    front.orthographic = ChildCamera->orthographic;
    front.orthographicSize = ChildCamera->orthographicSize;
    front.transform().SetParent(ChildCamera->transform().parent(), Placement::Local);
    front.cullingMask = FrontCameraCulling;
    front.depth = 8;
    return front;
}

void MapCameraRootBase::EnableDoubleCameraMode(bool enabelMode, const Color& backColor) {
    if (!ChildCamera || m_IsDoubleCameraMode == enabelMode) return;
    m_IsDoubleCameraMode = enabelMode;
    if (!enabelMode) {
        if (FrontCamera) FrontCamera->SetEnabled(false);
        closed_.End();
        seen_.End();
        beginsWith_.End();
        background_.End();
        return;
    }
    if (!FrontCamera) FrontCamera = &MakeFrontCamera();
    FrontCamera->SetEnabled(true);
    FrontCamera->clearFlags = CameraClearFlags::Depth;
    FrontCamera->backgroundColor = backColor;
    seen_.Set(*ChildCamera, ChildCamera->cullingMask & ~FrontCameraCulling);
    beginsWith_.Set(*ChildCamera, CameraClearFlags::SolidColor);
    background_.Set(*ChildCamera, backColor);
}

void MapCameraRootBase::OpenBackCamera(bool open) {
    if (!m_IsDoubleCameraMode || !FrontCamera) return;
    if (open) {
        FrontCamera->clearFlags = CameraClearFlags::Depth;
        closed_.End();
    } else if (FrontCamera->enabled()) {
        FrontCamera->clearFlags = CameraClearFlags::SolidColor;
        ClaimSwitch(closed_, *ChildCamera, false);
    }
}

}  // namespace client
