#include "engine/math/Quat.h"

#include <numbers>

namespace engine {
namespace {

// Converts radians to degrees. Rounding in the quaternion costs up to some hundred-thousandths of a degree. Angles this
// close to a whole degree are rounded, since many callers cut off the fraction.
float ToDegrees(double angle) {
    double degrees = angle * (180 / std::numbers::pi);
    if (const double whole = std::round(degrees); std::fabs(degrees - whole) < 1e-4) degrees = whole;
    return float(degrees < 0 ? degrees + 360 : std::fabs(degrees));
}

}  // namespace

Quat Quat::Euler(float x, float y, float z) {
    float hx = x * kDegToRad / 2, hy = y * kDegToRad / 2, hz = z * kDegToRad / 2;
    return Quat{0, std::sin(hy), 0, std::cos(hy)} * Quat{std::sin(hx), 0, 0, std::cos(hx)} *
           Quat{0, 0, std::sin(hz), std::cos(hz)};
}

Vec3 Quat::euler() const {
    Quat q = normalized();
    Vec3 r = q.right(), u = q.up(), f = q.forward();
    float level = std::sqrt(f.x * f.x + f.z * f.z);
    float pitch = std::atan2(-f.y, level), yaw, roll;
    if (level > 1e-4f) {
        yaw = std::atan2(f.x, f.z);
        roll = std::atan2(r.y, u.y);
    } else {  // straight up or down: yaw and roll turn about the same axis, so yaw takes it all
        yaw = std::atan2(-r.z, r.x);
        roll = 0;
    }
    return {ToDegrees(pitch), ToDegrees(yaw), ToDegrees(roll)};
}

Quat Quat::AngleAxis(float degrees, const Vec3& axis) {
    Vec3 unit = axis.normalized();
    if (unit.sqrLength() == 0) return identity;
    float half = degrees * kDegToRad / 2, s = std::sin(half);
    return {unit.x * s, unit.y * s, unit.z * s, std::cos(half)};
}

Quat Quat::FromTo(const Vec3& from, const Vec3& to) {
    Vec3 a = from.normalized(), b = to.normalized();
    if (a.sqrLength() == 0 || b.sqrLength() == 0) return identity;
    float dot = Dot(a, b);
    if (dot < -0.999999f) {  // opposite: half a turn about any perpendicular axis
        Vec3 axis = Cross(std::fabs(a.x) < 0.9f ? Vec3::right : Vec3::up, a).normalized();
        return {axis.x, axis.y, axis.z, 0};
    }
    Vec3 axis = Cross(a, b);
    return Quat{axis.x, axis.y, axis.z, 1 + dot}.normalized();
}

Quat Quat::LookRotation(const Vec3& forward, const Vec3& up) {
    Vec3 z = forward.normalized();
    if (z.sqrLength() == 0) return identity;
    Vec3 x = Cross(up, z).normalized();
    if (x.sqrLength() == 0) return FromTo(Vec3::forward, z);
    return FromAxes(x, Cross(z, x), z);
}

Quat Quat::FromAxes(const Vec3& r, const Vec3& u, const Vec3& f) {
    // Divides by the greatest component, which keeps the others exact.
    float trace = r.x + u.y + f.z;
    Quat q;
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        q = {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4};
    } else if (r.x > u.y && r.x > f.z) {
        float s = std::sqrt(1 + r.x - u.y - f.z) * 2;
        q = {s / 4, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
    } else if (u.y > f.z) {
        float s = std::sqrt(1 + u.y - r.x - f.z) * 2;
        q = {(u.x + r.y) / s, s / 4, (f.y + u.z) / s, (f.x - r.z) / s};
    } else {
        float s = std::sqrt(1 + f.z - r.x - u.y) * 2;
        q = {(f.x + r.z) / s, (f.y + u.z) / s, s / 4, (r.y - u.x) / s};
    }
    return q.normalized();
}

Quat Quat::normalized() const {
    float length = std::sqrt(Dot(*this, *this));
    return length > 1e-10f ? Quat{x / length, y / length, z / length, w / length} : identity;
}

float Angle(const Quat& a, const Quat& b) {
    float dot = std::min(std::fabs(Dot(a, b)), 1.0f);
    return dot > 0.999999f ? 0 : std::acos(dot) * 2 * kRadToDeg;
}

Quat Lerp(const Quat& a, const Quat& b, float t) {
    t = Clamp01(t);
    float s = Dot(a, b) < 0 ? -t : t;
    return Quat{a.x * (1 - t) + b.x * s, a.y * (1 - t) + b.y * s, a.z * (1 - t) + b.z * s, a.w * (1 - t) + b.w * s}
        .normalized();
}

Quat Slerp(const Quat& a, const Quat& b, float t) {
    return SlerpUnclamped(a, b, Clamp01(t));
}

Quat SlerpUnclamped(const Quat& a, const Quat& b, float t) {
    float dot = Dot(a, b), side = dot < 0 ? -1.0f : 1.0f;
    dot = std::min(std::fabs(dot), 1.0f);
    float wa = 1 - t, wb = t;
    if (dot < 0.9999f) {
        float angle = std::acos(dot), s = std::sin(angle);
        wa = std::sin(wa * angle) / s;
        wb = std::sin(wb * angle) / s;
    }
    wb *= side;
    return Quat{a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb, a.w * wa + b.w * wb}.normalized();
}

Quat RotateTowards(const Quat& value, const Quat& target, float degrees) {
    float angle = Angle(value, target);
    return angle == 0 || angle <= degrees ? target : SlerpUnclamped(value, target, degrees / angle);
}

}  // namespace engine
