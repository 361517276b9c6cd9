// The parts of the game's view that are hidden or disabled while a stage is shown.
#include "client/cutscene/stage/StageView.h"

#include "client/entity/player/PlayerInput.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "engine/core/ClaimsByObject.h"

namespace client {

void StageView::TakeMap(const Object& owner) {
    if (!taken_ || std::exchange(hasMap_, true)) return;
    owner_ = owner.instanceId();
    if (PlayerInput* input = PlayerInput::Instance()) input->Silence(gestures_);
    // The claims by which all stages disable cameras. A new stage shares the existing claims, so that these cameras
    // stay disabled until the last stage has released them.
    static std::vector<std::weak_ptr<Claim<bool>>> resting;
    std::erase_if(resting, [](const auto& each) { return each.expired(); });
    for (const auto& each : resting) cameras_.push_back(each.lock());

    map_ = MapCameraLocator::mapCamera();
    if (map_) map_->cameraStateModule().Push(CameraStateType::CutScene, owner_, false);
    SceneObject* root = SceneObject::FindWithTag("MainCameraRoot");
    for (Camera* each : {Camera::main(), root ? root->GetComponentInChildren<Camera>() : nullptr}) {
        if (!each || !each->enabled() || (map_ && each == map_->targetCamera())) continue;
        resting.push_back(cameras_.emplace_back(std::make_shared<Claim<bool>>()));
        ClaimSwitch(*cameras_.back(), *each, false);
    }
}

void StageView::Take(const Object& owner, int canvasIndex, Transform* ownCanvas) {
    if (std::exchange(taken_, true)) return;
    TakeMap(owner);
    if (HUDCanvas* signs = HUDCanvas::Instance()) ClaimSwitch(signs_, signs->sceneObject(), false);
    CSGUIHUDTextCanvas* texts = CSGUIHUDTextCanvas::Instance();
    CSGUIManager* interface = CSGUIManager::Instance();
    if (!texts) return;
    texts->FlyOn({{nullptr, interface ? &interface->GetUICanvas(canvasIndex) : nullptr, ownCanvas}, ownCanvas ? 2 : 1},
                 texts_);
}

void StageView::GiveBackMap() {
    if (!std::exchange(hasMap_, false)) return;
    if (map_) map_->cameraStateModule().Pop(CameraStateType::CutScene, owner_);
    cameras_.clear();
    gestures_.End();
}
void StageView::GiveBack() {
    GiveBackMap();
    if (!std::exchange(taken_, false)) return;
    signs_.End();
    texts_.End();
}

}  // namespace client
