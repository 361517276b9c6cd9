#include "client/scene/camera/WallGuard.h"

#include "client/frame/config/SceneDefault.h"
#include "engine/core/SceneObject.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace client {

bool HidesWhatIsBehind(const Collider* wall) {
    return wall && !wall->GetComponent<NavMeshObstacle>();
}

// Returns how much closer the camera has to move so that no wall is directly in front of it. Walls behind the camera
// don't matter.
float MapCameraWallGuard::TooFarForRoom(const Vec3& head, const Vec3& way, float distance, int walls) const {
    constexpr float step = 0.2f;
    for (float nearer = 0; distance - nearer > closestForHouses; nearer += step) {
        const auto beside = Physics::OverlapSphere(head + way * (distance - nearer - room), room, walls);
        if (std::none_of(beside.begin(), beside.end(), HidesWhatIsBehind)) return nearer;
    }
    return 0;  // too narrow: no position is free
}

// Returns the camera's new distance: at most `free`, and after a while `wanted`. If walls don't shorten `length`, returns
// it unchanged, so that the player's zoom isn't delayed.
float MapCameraWallGuard::Approach(float length, float free, float wanted, float delta) {
    wanted = std::min(length, std::max(wanted, closest));
    const float before = delta < 0 ? wanted : std::min(length, limit_);
    const float distance = std::min(free, SmoothDamp(before, wanted, speed_, easeTime, 100, std::max(0.0f, delta)));
    if (distance == free) speed_ = 0;
    limit_ = distance < length - 0.01f ? distance : kInfinity;
    return distance;
}

void MapCameraWallGuard::AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) {
    if (stage != RigStage::Aim || !camera.follow()) return;
    const FramingFollower* follower = camera.GetComponent<FramingFollower>();
    const Vec3 head = camera.follow()->TransformPoint(follower ? follower->trackedObjectOffset.get() : Vec3::zero);
    const Vec3 back = pose.position - head;
    if (back == Vec3::zero) return;
    const int walls = 1 << SceneDefault::LAYER_WALL | 1 << SceneDefault::LAYER_NAV;
    const Vec3 way = back.normalized();
    float free = back.length();
    for (const RaycastHit& between : Physics::RaycastAll({head, way}, back.length() + keepOff, walls)) {
        if (!HidesWhatIsBehind(between.collider.get())) continue;
        const bool isHouse = between.collider->sceneObject().layer() == SceneDefault::LAYER_WALL;
        free = std::min(free, std::max(between.distance - keepOff, isHouse ? closestForHouses : closest));
    }
    pose.position = head + way * Approach(back.length(), free, free - TooFarForRoom(head, way, free, walls), delta);
}

}  // namespace client
