#include "client/gui/blur/BlurCamera.h"

#include "client/frame/GameFrame.h"
#include "client/scene/live/MapManager.h"

namespace client {

Camera* BlurCamera(int mode, int uiCameraIndex) {
    switch (CameraMode(mode)) {
        case CameraMode::MapCamera:
            return GameFrame::mainMapCamera();
        case CameraMode::UICamera:
            return GameFrame::UICamera.GetCamera(uiCameraIndex);
        case CameraMode::UIActorCamera:
            return GameFrame::UISceneCamera();
    }
    return nullptr;
}

void SetMapCamera(CameraStateType state, const Component& window, std::optional<bool> on) {
    if (!MapManager::hasInstance()) return;
    if (on)
        MapManager::Instance().PushMapCamera(state, window.instanceId(), *on);
    else
        MapManager::Instance().PopMapCamera(state, window.instanceId());
}

}  // namespace client
