#include "client/frame/contracts/MapCameraLocator.h"

#include "client/frame/GameFrame.h"

namespace client {

CameraStateModule& MapCameraLocator::mapCameraStateModule() {
    static CameraStateModule standBy(nullptr);
    return s_MapCamera ? s_MapCamera->cameraStateModule() : standBy;
}

bool MapCameraLocator::TryGetLookAtXZCamera(Camera*& camera) {
    if (s_LookAtXZWithUICamera >= 0) return GameFrame::UICamera.TryGetCamera(s_LookAtXZWithUICamera, camera);
    return (camera = mainMapCamera()) != nullptr;
}

void MapCameraLocator::SetCameraXAxisValue(float value) {
    if (value >= 0 && s_MapCamera) s_MapCamera->SetXAxisValue(value);
}
void MapCameraLocator::SetCameraYAxisValue(float value) {
    if (value >= 0 && s_MapCamera) s_MapCamera->SetYAxisValue(value);
}
void MapCameraLocator::SetCameraAxisValue(float xValue, float yValue) {
    if (xValue > 0) SetCameraXAxisValue(xValue);
    if (yValue > 0) SetCameraYAxisValue(yValue);
}

}  // namespace client
