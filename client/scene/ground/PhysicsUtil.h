// How high the ground is, and how far a straight walk gets.
#pragma once

#include "client/Common.h"
#include "engine/navigation/Navigation.h"

namespace client {

class PhysicsUtil {
public:
    static constexpr float DefaultSampleRange = 0.5f;
    static constexpr float sMinDistance2Edge = 0.05f;    // the usual distance to keep from an obstacle
    static constexpr float sValidDistance2Edge = 0.02f;  // whoever gets no farther is blocked
    static inline float SampleRange = DefaultSampleRange;

    // From the map's tile grid. The point's own height where the ground is unknown.
    static float GetTerrainHeight(const Vec3& pos);
    static Vec3 GetTerrainPosition(const Vec3& pos) { return {pos.x, GetTerrainHeight(pos), pos.z}; }
    static bool GetTerrainPosition(Vec2 pos, float& height);

    // False when the way is blocked at once. `hit` tells where a walk toward the target ends.
    static bool StraightLineCast(const Vec3& srcPos, const Vec3& targetPos, NavHit& hit, float validDistance2Edge,
                                 float minObstacleDistance);
    static bool IsTwoPointConnected(const Vec3& srcPos, const Vec3& endPos, Vec3& result, float validDistance2Edge,
                                    float minObstacleDistance);
    static float GetAngle(float angle) { return angle < 0 ? angle + 360 : angle; }
};

}  // namespace client
