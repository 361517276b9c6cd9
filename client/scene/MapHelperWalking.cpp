// The functions of MapHelper about walkable ground and paths.
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "client/scene/ground/SceneGridConfig.h"

namespace client {

// Each caller in these functions leaves out `y`, so the search for the ground starts from height
// 0.
static Vec3 Ground(float x, float z, float y = 0) {
    return PhysicsUtil::GetTerrainPosition({x, y, z});
}

bool MapHelper::CanMove(float x, float y, float z) {
    NavHit hit;
    return Navigation::SamplePosition({x, y, z}, hit, PhysicsUtil::SampleRange);
}
// Finds the ground's height first, because the test of the position looks only within SampleRange
// of the point it is given.
bool MapHelper::CanMove(float x, float z) {
    Vec3 ground = Ground(x, z);
    return CanMove(ground.x, ground.y, ground.z);
}
bool MapHelper::CanMove(const std::string& sceneName, float x, float y, float z) {
    return SceneGridConfig::Instance().CanMove(sceneName, Vec3{x, y, z});
}
void MapHelper::ClearSceneGridData() {
    SceneGridConfig::Instance().Clear();
}

bool MapHelper::SampleCanMove(float x, float z, Vec3& position) {
    position = Ground(x, z);
    return SampleCanMove(position, PhysicsUtil::SampleRange);
}
bool MapHelper::SampleCanMove(Vec3& position, float maxDistance) {
    NavHit hit;
    if (!Navigation::SamplePosition(position, hit, maxDistance)) return false;
    position = hit.position;
    return true;
}

// Only the success of the lookup counts here; the height is thrown away.
bool MapHelper::CanMoveByGridMap(float x, float z) {
    float height;
    return GridMap::Instance().GetNodeHeight(ToInt(x), ToInt(z), height);
}
int MapHelper::GetAreaId(float x, float y, float z) {
    return GridMap::Instance().GetAstarGridArea({x, y, z});
}
// Takes the indexes of a grid cell, whereas GetAreaId takes a position in the world.
int MapHelper::GetAreaIDWithIndex(int x, int z) {
    return GridMap::Instance().GetAStarGridArea(x, z);
}
void MapHelper::UsingHeightMap(bool flag) {
    GridMap::Instance().UsingHeightMap = flag;
}

// `length` counts in multiples of `direction`, which isn't normalised here: direction (0, 0, 2)
// with length 3 aims 6 m ahead. Pass a unit vector to get metres.
bool MapHelper::GridPathOnDirection(const Vec3& position, const Vec3& direction, float length, Vec3& end) {
    return PhysicsUtil::IsTwoPointConnected(position, position + direction * length, end,
                                            PhysicsUtil::sValidDistance2Edge, PhysicsUtil::sMinDistance2Edge);
}

bool MapHelper::PushOrPullPosition(const Vec3& src, const Vec3& dst, float length, bool away, Vec3& end) {
    Vec3 way = away ? src - dst : dst - src;
    // Must come before normalising, otherwise a difference in height would use up part of the
    // length. From (0, 5, 0) towards (3, 0, 4) the way becomes (0.6, 0, 0.8), and length 10 aims
    // at (6, 5, 8).
    way.y = 0;
    return GridPathOnDirection(src, way.normalized(), length, end);
}

bool MapHelper::HasPath(const Vec3& start, const Vec3& end) {
    // Shared by all calls to save building a path each time, so calls must not overlap on several
    // threads.
    static NavPath path;
    // A partial path, which ends before the goal, counts as no path.
    return Navigation::CalculatePath(start, end, path) && path.status == NavPathStatus::Complete;
}
bool MapHelper::HasPath2D(float sx, float sz, float tx, float tz) {
    return HasPath(Ground(sx, sz), Ground(tx, tz));
}

bool MapHelper::FindPath(const Vec3& src, const Vec3& target, NavMeshPathEx& path) {
    const bool found = Navigation::CalculatePath(src, target, path.Path());
    // The new path was written into the object in place, so the progress along the old one has to
    // be dropped, also after a failure.
    path.ResetPath();
    return found;
}

int MapHelper::FindPathCorners(const Vec3& src, const Vec3& target, std::optional<std::vector<Vec3>>& corners) {
    NavPath path;
    // Emptied first, so that a failed search doesn't leave the caller with the corners of an
    // earlier one.
    corners.reset();
    if (!Navigation::CalculatePath(src, target, path)) return int(NavPathStatus::Invalid);
    corners = std::move(path.corners);
    return int(path.status);
}

// The result is positive if the step between the two places is higher than `height`: ground at 7
// and 4 with height 2 gives 1, with height 5 it gives -2.
float MapHelper::DifferHeight(float x1, float z1, float x2, float z2, float height) {
    float y1 = 0, y2 = 0;
    GridMap::Instance().DetectGround(x1, z1, y1);
    GridMap::Instance().DetectGround(x2, z2, y2);
    return std::abs(y1 - y2) - height;
}

}  // namespace client
