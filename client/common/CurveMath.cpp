#include "client/common/CurveMath.h"

namespace client {
namespace {

Quat Scaled(const Quat& q, float f) {
    return {q.x * f, q.y * f, q.z * f, q.w * f};
}
Quat Sum(const Quat& a, const Quat& b) {
    return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
}
Quat OnSideOf(const Quat& side, const Quat& q) {
    return Dot(side, q) < 0 ? Scaled(q, -1) : q;
}

}  // namespace

MathematicsUtils::Planes MathematicsUtils::s_FrustumPlaneFloat4;

Quat CurveMath::CalculateCubic(const Quat& p, Quat a, Quat b, Quat q, float t) {
    q = OnSideOf(p, q);
    a = OnSideOf(p, a);
    b = OnSideOf(p, b);
    return Slerp(Slerp(p, q, t), Slerp(SquadTangent(a, p, q), SquadTangent(p, q, b), t), 2 * t * (1 - t));
}

Quat CurveMath::SquadTangent(const Quat& before, const Quat& center, const Quat& after) {
    return center * Exp(Scaled(Sum(LnDif(center, before), LnDif(center, after)), -0.25f));
}

Quat CurveMath::Log(const Quat& q) {
    float length = Vec3{q.x, q.y, q.z}.length();
    float scale = length < 0.000001f ? 1 : std::acos(Clamp(q.w, -1.0f, 1.0f)) / length;
    return {q.x * scale, q.y * scale, q.z * scale, 0};
}

Quat CurveMath::Exp(const Quat& q) {
    float angle = Vec3{q.x, q.y, q.z}.length();
    float scale = angle < 0.000001f ? 1 : std::sin(angle) / angle;
    return {q.x * scale, q.y * scale, q.z * scale, std::cos(angle)};
}

Quat CurveMath::Normalize(const Quat& q) {
    float length = std::sqrt(Dot(q, q));
    return length > 0 ? Scaled(q, 1 / length) : Quat::identity;
}

Quat CurveMath::Slerp(const Quat& p, const Quat& q, float t) {
    float c = Dot(p, q), u = 1 - t;
    // nearly opposite rotations: interpolates by way of a rotation that is perpendicular to both
    if (c + 1 <= 0.00001f) {
        float k0 = std::sin(u * kPi / 2), k1 = std::sin(t * kPi / 2);
        return Sum(Scaled(p, k0), Scaled({-p.y, p.x, -p.w, p.z}, k1));
    }
    if (1 - c <= 0.00001f) return Nlerp(p, q, t);
    float angle = std::acos(c), s = std::sin(angle);
    return Sum(Scaled(p, std::sin(u * angle) / s), Scaled(q, std::sin(t * angle) / s));
}

Quat CurveMath::Nlerp(const Quat& p, const Quat& q, float t) {
    return Sum(Scaled(p, 1 - t), Scaled(q, t));
}

float CurveMath::SignedAngle(const Vec3& from, const Vec3& to, const Vec3& up) {
    return Angle(from, to) * Sign(Dot(from, Cross(up, (to - from).normalized())));
}

float CurveMath::ClampAngle(float angle, float min, float max) {
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return angle < -max ? -max : angle > -min ? -min : angle;
}

bool CurveMath::Approximately(const Vec3& v3, float v, float e) {
    return std::fabs(v3.x - v) < e && std::fabs(v3.y - v) < e && std::fabs(v3.z - v) < e;
}

void MathematicsUtils::CalculateFrustumPlanesF4(const Frustum& view, std::span<Vec4, 6> frustumPlaneFloat4) {
    for (int i = 0; i < 6; ++i) {
        const Plane& plane = view.planes[i];
        frustumPlaneFloat4[i] = {plane.normal.x, plane.normal.y, plane.normal.z, plane.distance};
    }
}

int MathematicsUtils::SphereInFrustum(const Vec4& sphere, std::span<const Vec4> frustumPlanes) {
    for (const Vec4& plane : frustumPlanes)
        if (Dot(plane.xyz(), sphere.xyz()) + plane.w < -sphere.w) return -1;
    return 1;
}

}  // namespace client
