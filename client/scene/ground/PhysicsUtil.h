// The height of the terrain, and how far a creature can walk in a straight line.
#pragma once

#include "client/Common.h"
#include "engine/navigation/Navigation.h"

namespace client {

class PhysicsUtil {
public:
    static constexpr float DefaultSampleRange = 0.5f;
    static constexpr float sMinDistance2Edge = 0.05f;  // default distance to keep from an obstacle
    // a walk counts as blocked if an obstacle is this near to its start
    static constexpr float sValidDistance2Edge = 0.02f;
    static inline float SampleRange = DefaultSampleRange;

    // Returns the height in the map's tile grid, or the point's own height if it is unknown.
    static float GetTerrainHeight(const Vec3& pos);
    static Vec3 GetTerrainPosition(const Vec3& pos) { return {pos.x, GetTerrainHeight(pos), pos.z}; }
    static bool GetTerrainPosition(Vec2 pos, float& height);

    // Stores in `hit` the point at which a straight walk towards the target ends. Returns false if the way is blocked
    // immediately.
    static bool StraightLineCast(const Vec3& srcPos, const Vec3& targetPos, NavHit& hit, float validDistance2Edge,
                                 float minObstacleDistance);
    static bool IsTwoPointConnected(const Vec3& srcPos, const Vec3& endPos, Vec3& result, float validDistance2Edge,
                                    float minObstacleDistance);
    static float GetAngle(float angle) { return angle < 0 ? angle + 360 : angle; }
};

}  // namespace client
