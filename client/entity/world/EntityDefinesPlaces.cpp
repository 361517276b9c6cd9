// Positions on rings around a point, for drops, waiting pets and attackers.
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityDefines.h"
#include "client/scene/MapHelper.h"
#include "engine/math/Numbers.h"

namespace client {

Vec3 EntityDefines::GetCirclePosition(float p, float radius) {
    const float angle = p * 360 * kDegToRad;
    return {radius * std::cos(angle), 0, radius * std::sin(angle)};
}

std::vector<Vec3> EntityDefines::GetCirclePoints(int n, float radius) {
    std::vector<Vec3> points;
    for (int i = 0; i < n; ++i) points.push_back(GetCirclePosition(float(i) / float(n), radius));
    return points;
}
std::vector<Vec3> EntityDefines::GetOneCirclePositionList(float targetRadius, int wantPosNum) {
    return GetCirclePoints(wantPosNum, targetRadius);
}

// Returns positions on rings, which hold 3, 7, 11, 15 … positions. With a larger `targetRadius`, the first ring already
// holds more.
std::vector<Vec3> EntityDefines::GetMutilCirclePositionList(float targetRadius, int wantPosNum) {
    int ring = Clamp(int(targetRadius), 1, 4);
    float radius = targetRadius >= 0 ? std::max(targetRadius, 1.0f) : targetRadius;
    std::vector<Vec3> places;
    while (int(places.size()) < wantPosNum) {
        for (const Vec3& place : GetCirclePoints(std::min(wantPosNum - int(places.size()), 4 * ring - 1), radius))
            places.push_back(place);
        ++ring;
        ++radius;
    }
    return places;
}

const std::vector<Vec3>& EntityDefines::GetAttackPort(int rangeID) {
    static std::map<int, std::vector<Vec3>> S_ATTACKPORTS;
    auto [known, isNew] = S_ATTACKPORTS.try_emplace(rangeID);
    if (isNew) known->second = GetCirclePoints(std::min(3 * rangeID + 3, 32), (2 * float(rangeID) + 1) * 0.5f);
    return known->second;
}

Vec2 EntityDefines::GetNearbyPos(float resX, float resZ, float targetX, float targetZ, float targetRadius,
                                 int pointNum) {
    float nearest = 100000;
    Vec2 found;
    for (const Vec3& offset : GetOneCirclePositionList(targetRadius, pointNum)) {
        const Vec2 place{targetX + offset.x, targetZ + offset.z};
        const float distance = Distance(place, {resX, resZ});
        if (distance >= nearest || !MapHelper::CanMoveByGridMap(place.x, place.y)) continue;
        nearest = distance;
        found = place;
    }
    return found;
}

int EntityDefines::GetTileDistance(const Transform& src, const Transform& dst) {
    const Vec3 a = src.position(), b = dst.position();
    return std::max(std::abs(ToInt(a.x) - ToInt(b.x)), std::abs(ToInt(a.z) - ToInt(b.z)));
}

Vec3 EntityDefines::GetOverHeadNodePos(const Creature& target) {
    const float height = target.hasEntityCollider3D() ? target.collisionHeight() : characterControllerHeight;
    return {0, height + OverHeadNodePosOffset, 0};
}

}  // namespace client
