#include "client/scene/paths/NavMeshPathEx.h"

#include "client/scene/ground/PhysicsUtil.h"

namespace client {
namespace {

constexpr float nearWall = 2;  // corners that are closer to a wall than this, in metres, are moved away from it
// corners are moved to this distance from the wall, but at most to the middle of the passage
constexpr float offWall = 2;
constexpr float probeLength = 10000;

// Returns the nearest wall in a direction, or the point itself if there is none.
Vec3 WallFrom(const Vec3& point, const Vec3& direction, float& distance) {
    NavHit hit;
    if (!Navigation::Raycast(point, point + direction * probeLength, hit)) {
        distance = 0;
        return point;
    }
    distance = Distance(point, hit.position);
    return hit.position;
}

Vec3 AwayFromWall(const Vec3& before, const Vec3& corner, const Vec3& after) {
    NavHit edge;
    if (Navigation::FindClosestEdge(corner, edge) && Distance(corner, edge.position) > nearWall) return corner;
    const Vec3 in = (corner - before).normalized(), out = (after - corner).normalized();
    const Vec3 across = ((Cross(in, Vec3::up) + Cross(out, Vec3::up)) * 0.5f).normalized();
    float distanceA, distanceB;
    const Vec3 a = WallFrom(corner, across, distanceA), b = WallFrom(corner, -across, distanceB);
    const float width = Distance(a, b);
    const float share = width > 0 ? std::min(offWall / width, 0.5f) : 0.5f;
    return PhysicsUtil::GetTerrainPosition(distanceA >= distanceB ? Lerp(b, a, share) : Lerp(a, b, share));
}

bool IsBlocked(const Vec3& from, const Vec3& to) {
    NavHit hit;
    return Navigation::Raycast(from, to, hit);
}

}  // namespace

void NavMeshPathEx::Begin(const std::vector<Vec3>& corners, bool isSmoothed) {
    m_Corners.assign(corners.begin(), corners.end());
    cur_index = 0;
    m_IsSmoothed = isSmoothed;
}

void NavMeshPathEx::SmoothPath() {
    if (std::exchange(m_IsSmoothed, true)) return;
    for (size_t i = 1; i + 1 < m_Corners.size(); ++i) {
        const Vec3 moved = AwayFromWall(m_Corners[i - 1], m_Corners[i], m_Corners[i + 1]);
        const bool nextIsLast = i + 2 == m_Corners.size();
        NavHit hit;
        if (Navigation::SamplePosition(moved, hit, PhysicsUtil::SampleRange) && !IsBlocked(m_Corners[i - 1], moved) &&
            !(nextIsLast && IsBlocked(m_Corners.back(), moved)))
            m_Corners[i] = moved;
    }
}

bool NavMeshPathEx::MoveToNextNode(Vec3& point) {
    const int next = cur_index + 1;
    if (next < PathLength()) {
        point = m_Corners[size_t(next)];
        cur_index = next;
        return false;
    }
    point = Vec3::zero;
    cur_index = PathLength();
    return true;
}

bool NavMeshPathEx::GetNode(int index, Vec3& point) const {
    const bool isThere = index >= 0 && index < PathLength();
    point = isThere ? m_Corners[size_t(index)] : Vec3::zero;
    return isThere;
}

float NavMeshPathEx::CaculateAllCornersDistance() const {
    float sum = 0;
    for (size_t i = 1; i < m_Corners.size(); ++i) sum += Distance(m_Corners[i - 1], m_Corners[i]);
    return sum;
}

}  // namespace client
