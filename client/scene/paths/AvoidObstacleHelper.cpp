// Decides whether a creature that is steered against a wall slides along it or stops.
#include "client/scene/paths/AvoidObstacleHelper.h"

#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/PhysicsUtil.h"

namespace client {

bool AvoidObstacleHelper::Walk(const Vec3& from, const Vec3& to, NavHit& hit) {
    return PhysicsUtil::StraightLineCast(from, to, hit, sValidDistance2Edge, sMinDistance2Edge);
}

AvoidResult AvoidObstacleHelper::AvoidObstacleOnDirection(const Vec3& direction, Vec3& point, float& distance) const {
    const Vec3 start = GridMap::Instance().GetGroundPosition(transform->position());
    auto go = [&](const NavHit& hit, AvoidResult result) {
        point = hit.position;
        distance = Distance(start, hit.position);
        return result;
    };
    NavHit hit;
    if (Walk(start, start + direction * probeLength, hit)) return go(hit, AvoidResult::eOK);

    Vec3 along = Cross(hit.normal, Vec3::up).normalized();
    const float side = Dot(direction.xz(), along.xz());  // 0 if the joystick points straight at the wall
    if (side < 0) along = -along;
    NavHit slide;
    const Vec3 goal = hit.position + hit.normal * redirectNormalDistance + along * probeLength;
    if (std::abs(side) > 1e-5f && Walk(start, goal, slide)) return go(slide, AvoidResult::eRedirect);
    point = Vec3::zero;
    distance = 0;
    return AvoidResult::eStop;
}

}  // namespace client
