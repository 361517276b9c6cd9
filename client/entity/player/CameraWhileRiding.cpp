// While the player rides, or takes another pose that needs room, the camera is farther away from him.
#include "client/actor/model/PoseHeightOffset.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/camera/CameraDampingCurve.h"

namespace client {

void PlayerAvatar::OnUnMountCallback() {
    PlayerAvatarBase::OnUnMountCallback();
    PlayerAvatarControl::SetMapCameraDistanceOffset(0);
}

void PlayerAvatar::SetPosHeightOffset(const PoseHeightOffset& heightOffset) {
    PlayerAvatarBase::SetPosHeightOffset(heightOffset);
    if (!heightOffset) return;
    PlayerAvatarControl::SetMapCameraDistanceOffset(heightOffset->cameraDistanceOffset);
    PlayerAvatarControl::SetMapCameraDampingThenRestore(heightOffset.get());
}

void PlayerAvatarControl::SetMapCameraDistanceOffset(float distance) {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->SetDistanceOffset(distance);
}
void PlayerAvatarControl::SetMapCameraDampingThenRestore(const PoseHeightOffsetScriptableObject* offset) {
    auto* damping =
        offset ? dynamic_cast<CineMapCameraDampingCurveScriptableObject*>(offset->cameraDampConfig.get()) : nullptr;
    IMapCamera* camera = MapCameraLocator::mapCamera();
    if (camera && damping && damping->isEnable()) camera->SetCameraDampingThenRestore(damping);
}

}  // namespace client
