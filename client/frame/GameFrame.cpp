#include "client/frame/GameFrame.h"

namespace client {

Claimed<Ref<IMainCameraController>> GameFrame::m_MapCameraRoot{
    {}, [](const Ref<IMainCameraController>&) { mapCameraChanged.Fire(mainMapCamera()); }};

bool GameFrame::enableMapCamera() {
    Camera* camera = mainMapCamera();
    return camera && camera->enabled();
}

void GameFrame::EnableMapCamera(bool enable) {
    if (Camera* camera = mainMapCamera()) camera->SetEnabled(enable);
}

bool GameFrame::GetActiveMainCamera(Camera*& camera) {
    camera = hasMapCameraEnable() ? mainMapCamera() : UISceneCamera();
    return camera != nullptr;
}

}  // namespace client
