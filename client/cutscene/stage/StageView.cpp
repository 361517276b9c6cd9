// What is hidden and switched off while a staged scene is up.
#include "client/cutscene/stage/StageView.h"

#include "client/entity/player/PlayerInput.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/overhead/HUDCanvas.h"

namespace client {

static void ShowSigns(bool show) {
    if (HUDCanvas* signs = HUDCanvas::Instance()) signs->sceneObject().SetActive(show);
}

void StageView::TakeCameras() {
    map_ = MapCameraLocator::mapCamera();
    if (map_) map_->cameraStateModule().Push(CameraStateType::CutScene, owner_, false);
    SceneObject* root = SceneObject::FindWithTag("MainCameraRoot");
    for (Camera* each : {Camera::main(), root ? root->GetComponentInChildren<Camera>() : nullptr}) {
        if (!each || !each->enabled() || (map_ && each == map_->targetCamera())) continue;
        each->SetEnabled(false);
        switched_.emplace_back(each);
    }
}

void StageView::Take(const Object& owner, int canvasIndex, Transform* ownCanvas) {
    if (std::exchange(taken_, true)) return;
    owner_ = owner.instanceId();
    TakeCameras();
    if (PlayerInput* input = PlayerInput::Instance()) input->_Unsubscribe();
    if (CSGUIHUDTextCanvas* texts = CSGUIHUDTextCanvas::Instance()) {
        if (CSGUIManager* interface = CSGUIManager::Instance())
            texts->SetHUDParent(1, &interface->GetUICanvas(canvasIndex));
        if (ownCanvas) texts->SetHUDParent(2, ownCanvas);
        texts->EnableMainHUD(false);
    }
    ShowSigns(false);
}

void StageView::GiveBack() {
    if (!std::exchange(taken_, false)) return;
    if (map_) map_->cameraStateModule().Pop(CameraStateType::CutScene, owner_);
    for (const Ref<Camera>& each : std::exchange(switched_, {}))
        if (each) each->SetEnabled(true);
    if (PlayerInput* input = PlayerInput::Instance(); input && input->activeAndEnabled()) input->_Subscribe();
    if (CSGUIHUDTextCanvas* texts = CSGUIHUDTextCanvas::Instance()) {
        texts->SetHUDParent(2, nullptr);
        texts->EnableMainHUD(true);
    }
    ShowSigns(true);
}

}  // namespace client
