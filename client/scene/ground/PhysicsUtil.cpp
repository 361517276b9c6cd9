#include "client/scene/ground/PhysicsUtil.h"

#include "client/scene/ground/GridMap.h"

namespace client {

float PhysicsUtil::GetTerrainHeight(const Vec3& pos) {
    float y = pos.y;
    return GridMap::Instance().DetectGroundHeight(pos.x, pos.z, y) ? y : pos.y;
}

bool PhysicsUtil::GetTerrainPosition(Vec2 pos, float& height) {
    height = 0;
    if (GridMap::Instance().DetectGroundHeight(pos.x, pos.y, height)) return true;
    height = 0;
    return false;
}

bool PhysicsUtil::StraightLineCast(const Vec3& srcPos, const Vec3& targetPos, NavHit& hit, float validDistance2Edge,
                                   float minObstacleDistance) {
    if (!Navigation::Raycast(srcPos, targetPos, hit)) return hit.mask != 0;
    // Horizontal distance, because the navigation mesh may be slightly above or below the creature's feet.
    const float distance = Distance(srcPos.xz(), hit.position.xz());
    if (distance <= validDistance2Edge) return false;
    if (distance > minObstacleDistance) hit.position = Lerp(hit.position, srcPos, minObstacleDistance / distance);
    return true;
}

bool PhysicsUtil::IsTwoPointConnected(const Vec3& srcPos, const Vec3& endPos, Vec3& result, float validDistance2Edge,
                                      float minObstacleDistance) {
    NavHit hit;
    const bool connected = StraightLineCast(srcPos, endPos, hit, validDistance2Edge, minObstacleDistance);
    result = hit.position;
    return connected;
}

}  // namespace client
