#include "client/scene/camera/WallGuard.h"

#include "client/frame/config/SceneDefault.h"
#include "engine/core/SceneObject.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace client {

static bool HidesWhatIsBehind(const Collider* wall) {
    return wall && !wall->GetComponent<NavMeshObstacle>();
}

void MapCameraWallGuard::AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float) {
    if (stage != RigStage::Aim || !camera.follow()) return;
    const FramingFollower* follower = camera.GetComponent<FramingFollower>();
    const Vec3 head = camera.follow()->TransformPoint(follower ? follower->trackedObjectOffset.get() : Vec3::zero);
    const Vec3 back = pose.position - head;
    if (back == Vec3::zero) return;
    const int walls = 1 << SceneDefault::LAYER_WALL | 1 << SceneDefault::LAYER_NAV;
    float free = back.length();
    for (const RaycastHit& between : Physics::RaycastAll({head, back.normalized()}, back.length() + keepOff, walls))
        if (HidesWhatIsBehind(between.collider.get())) free = std::min(free, between.distance - keepOff);
    pose.position = head + back.normalized() * std::min(back.length(), std::max(free, closest));
}

}  // namespace client
