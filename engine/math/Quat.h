// Rotations. `a * b` turns by b first, then by a; `q * v` turns a vector.
//
//     Quat facing = Quat::Euler(0, heading, 0);
//     rotation = RotateTowards(rotation, Quat::LookRotation(target - position), turnSpeed * delta);
//
// Euler angles are degrees, applied in the order z, x, y. == means "equal but for rounding" (dot above 0.999999).
#pragma once

#include "engine/math/Vec.h"

namespace engine {

struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    static const Quat identity;

    static Quat Euler(float x, float y, float z);
    static Quat Euler(const Vec3& degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
    static Quat AngleAxis(float degrees, const Vec3& axis);
    // Returns the shortest rotation from one direction to another, even if they are opposite.
    static Quat FromTo(const Vec3& from, const Vec3& to);
    // Returns the rotation that turns z to `forward`, and y as close to `up` as possible; identity if `forward` is
    // zero.
    static Quat LookRotation(const Vec3& forward, const Vec3& up = Vec3::up);
    // From three perpendicular unit vectors: the directions of x, y and z.
    static Quat FromAxes(const Vec3& right, const Vec3& up, const Vec3& forward);

    // In degrees, each in [0, 360).
    Vec3 euler() const;
    Quat normalized() const;
    constexpr Quat inverse() const { return {-x, -y, -z, w}; }

    constexpr Vec3 right() const { return {1 - 2 * (y * y + z * z), 2 * (x * y + z * w), 2 * (x * z - y * w)}; }
    constexpr Vec3 up() const { return {2 * (x * y - z * w), 1 - 2 * (x * x + z * z), 2 * (y * z + x * w)}; }
    constexpr Vec3 forward() const { return {2 * (x * z + y * w), 2 * (y * z - x * w), 1 - 2 * (x * x + y * y)}; }
};
BOOST_DESCRIBE_STRUCT(Quat, (), (x, y, z, w))

inline constexpr Quat Quat::identity{0, 0, 0, 1};

constexpr float Dot(const Quat& a, const Quat& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
constexpr bool operator==(const Quat& a, const Quat& b) {
    return Dot(a, b) > 0.999999f;
}

constexpr Quat operator*(const Quat& a, const Quat& b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}
constexpr Vec3 operator*(const Quat& q, const Vec3& v) {
    return q.right() * v.x + q.up() * v.y + q.forward() * v.z;
}

// Degrees between two rotations, 0 to 180.
float Angle(const Quat& a, const Quat& b);
// Blends along the shorter way at constant speed; t is clamped to 0 and 1.
Quat Slerp(const Quat& a, const Quat& b, float t);
Quat SlerpUnclamped(const Quat& a, const Quat& b, float t);
// Blends and normalizes: cheaper than Slerp, but not quite at constant speed.
Quat Lerp(const Quat& a, const Quat& b, float t);
Quat RotateTowards(const Quat& value, const Quat& target, float degrees);

}  // namespace engine
