#include "client/scene/camera/WallGuard.h"

#include "client/scene/SceneDefault.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Physics.h"

namespace client {

void MapCameraWallGuard::AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float) {
    if (stage != RigStage::Aim || !camera.follow()) return;
    const FramingFollower* follower = camera.GetComponent<FramingFollower>();
    const Vec3 head = camera.follow()->TransformPoint(follower ? follower->trackedObjectOffset : Vec3::zero);
    const Vec3 back = pose.position - head;
    RaycastHit between;
    const int walls = 1 << SceneDefault::LAYER_WALL | 1 << SceneDefault::LAYER_NAV;
    if (back == Vec3::zero || !Physics::Raycast({head, back.normalized()}, back.length() + keepOff, between, walls))
        return;
    pose.position = head + back.normalized() * std::min(back.length(), std::max(between.distance - keepOff, closest));
}

}  // namespace client
