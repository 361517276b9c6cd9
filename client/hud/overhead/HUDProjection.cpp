#include "client/hud/overhead/HUDProjection.h"

#include "client/frame/GameFrame.h"

namespace client {

bool HUDProjection::Find(const Vec3& place, int uiCameraIndex, const Transform& parent, Vec3& local) {
    const Vec3 onScreen = world_.WorldToScreen(place);
    if (!(onScreen.z > 0)) return false;
    if (!interface_ || uiCameraIndex_ != uiCameraIndex) {
        const Camera* camera = GameFrame::UICamera.GetCamera(uiCameraIndex);
        if (!camera) throw OutOfRange(fmt::format("the interface has no camera {}", uiCameraIndex));
        interface_.emplace(*camera);
        uiCameraIndex_ = uiCameraIndex;
    }
    if (parent_ != &parent) {
        toParent_ = parent.worldToLocal();
        parent_ = &parent;
    }
    local = toParent_.Point(interface_->ScreenToWorld(onScreen));
    return true;
}

}  // namespace client
