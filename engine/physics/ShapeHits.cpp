#include "engine/physics/ShapeHits.h"

namespace engine {

// Returns 1 / direction for each axis. Where the direction is 0, this is a huge number in place of infinity, with which
// PassesBox still works: the ray then has to run between the two sides of the box.
Vec3 InverseOf(const Vec3& direction) {
    constexpr float least = 1e-20f;
    auto inverse = [](float value) { return 1 / (std::fabs(value) < least ? std::copysign(least, value) : value); };
    return {inverse(direction.x), inverse(direction.y), inverse(direction.z)};
}

bool PassesBox(const Vec3& low, const Vec3& high, const Vec3& origin, const Vec3& inverse, float& enter, float& leave) {
    const Vec3 toLow = (low - origin) * inverse, toHigh = (high - origin) * inverse;
    const Vec3 first = Min(toLow, toHigh), last = Max(toLow, toHigh);
    enter = std::max({first.x, first.y, first.z});
    leave = std::min({last.x, last.y, last.z});
    return enter <= leave;
}

bool EnterBox(const Vec3& halfSize, const Vec3& origin, const Vec3& direction, SurfaceHit& hit) {
    const Vec3 inverse = InverseOf(direction);
    float leave;
    if (!PassesBox(-halfSize, halfSize, origin, inverse, hit.distance, leave) || hit.distance < 0) return false;
    int side = 0;  // the side that the ray passes last on its way in
    float latest = -kInfinity;
    for (int axis = 0; axis < 3; ++axis) {
        const float enter = (std::copysign(halfSize[axis], -inverse[axis]) - origin[axis]) * inverse[axis];
        if (enter <= latest) continue;
        latest = enter;
        side = axis;
    }
    hit.normal = Vec3::zero;
    hit.normal[side] = std::copysign(1.0f, -direction[side]);
    return true;
}

// Measures from the point where the ray is closest to the centre, which stays precise far away, too.
bool EnterSphere(float radius, const Vec3& origin, const Vec3& direction, SurfaceHit& hit) {
    const float nearest = -Dot(origin, direction);
    const float depth = radius * radius - (origin + direction * nearest).sqrLength();
    if (depth < 0) return false;
    hit.distance = nearest - std::sqrt(depth);
    if (hit.distance < 0) return false;
    hit.normal = (origin + direction * hit.distance).normalized();
    return true;
}

bool EnterCapsule(int axis, float halfLength, float radius, const Vec3& origin, const Vec3& direction,
                  SurfaceHit& hit) {
    Vec3 across = direction, from = origin;  // seen along the axis, the capsule is a disc
    across[axis] = from[axis] = 0;
    const float speed = across.sqrLength();
    // where along the axis the ray enters the infinite cylinder
    float height = -std::copysign(kInfinity, direction[axis]);
    if (speed > 1e-12f) {
        const float nearest = -Dot(from, across) / speed;
        const float depth = radius * radius - (from + across * nearest).sqrLength();
        if (depth < 0) return false;
        hit.distance = nearest - std::sqrt(depth / speed);
        height = origin[axis] + direction[axis] * hit.distance;
    }
    if (std::fabs(height) <= halfLength) {
        hit.normal = (from + across * hit.distance).normalized();
        return hit.distance >= 0;
    }
    Vec3 end;
    end[axis] = std::copysign(halfLength, height);
    return EnterSphere(radius, origin - end, direction, hit);
}

float SqrDistanceToBox(const Vec3& halfSize, const Vec3& point) {
    return SqrDistance(point, Max(-halfSize, Min(halfSize, point)));
}

float SqrDistanceToCore(int axis, float halfLength, const Vec3& point) {
    Vec3 nearest;
    nearest[axis] = std::clamp(point[axis], -halfLength, halfLength);
    return SqrDistance(point, nearest);
}

// Returns the squared distance to the triangle's plane if the point lies above or below the triangle, otherwise that to
// the nearest edge.
float SqrDistanceToTriangle(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& point) {
    const Vec3 normal = Cross(b - a, c - a);
    const std::array corners{a, b, c};
    float nearest = kInfinity;
    bool above = normal.sqrLength() > 0;
    for (size_t i = 0; i < 3; ++i) {
        const Vec3 edge = corners[(i + 1) % 3] - corners[i], way = point - corners[i];
        above &= Dot(Cross(edge, way), normal) >= 0;
        const float along = edge.sqrLength() > 0 ? Clamp01(Dot(way, edge) / edge.sqrLength()) : 0;
        nearest = std::min(nearest, (way - edge * along).sqrLength());
    }
    const float height = Dot(point - a, normal);
    return above ? height * height / normal.sqrLength() : nearest;
}

}  // namespace engine
