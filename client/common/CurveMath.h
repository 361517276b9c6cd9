// Curves through and along points, and blending of rotations at even speed. `t` runs from 0 to 1 and is never clamped.
//
//     position = CurveMath::CalculateCatmullRom(before, from, to, behind, t);
#pragma once

#include "client/Common.h"
#include "engine/math/Bezier.h"
#include "engine/math/Shapes.h"

namespace client {

class CurveMath {
public:
    // From p to q, drawn towards a and b.
    static Vec3 CalculateBezier(float t, const Vec3& p, const Vec3& a, const Vec3& b, const Vec3& q) {
        return Bezier(p, a, b, q, t);
    }
    static Vec2 CalculateBezier(float t, Vec2 p, Vec2 a, Vec2 b, Vec2 q) { return Bezier(p, a, b, q, t); }
    // From p to b, drawn towards q and a: not the order of CalculateBezier.
    static float CalculateCubic(float p, float a, float b, float q, float t) { return Bezier(p, q, a, b, t); }

    // From a to b; p and q are the neighbours before and behind. V: float, Vec2, Vec3.
    template <class V>
    static V CalculateHermite(const V& p, const V& a, const V& b, const V& q, float t, float tension, float bias) {
        float k = 1 - tension, t2 = t * t, t3 = t2 * t;
        V m0 = (a - p) * (k * (1 + bias) / 2) + (b - a) * (k * (1 - bias) / 2);
        V m1 = (b - a) * (k * (1 + bias) / 2) + (q - b) * (k * (1 - bias) / 2);
        return a * (2 * t3 - 3 * t2 + 1) + m0 * (t3 - 2 * t2 + t) + m1 * (t3 - t2) + b * (3 * t2 - 2 * t3);
    }
    template <class V>
    static V CalculateCatmullRom(const V& p, const V& a, const V& b, const V& q, float t) {
        return a + (b - p) * (t / 2) + (p - a * 2.5f + b * 2 - q * 0.5f) * (t * t) +
               (a * 1.5f - p * 0.5f - b * 1.5f + q * 0.5f) * (t * t * t);
    }
    static float SmoothStep(float val) { return val * val * (3 - 2 * val); }

    // From p to q without a kink at either; a is the key before p, b the one behind q.
    static Quat CalculateCubic(const Quat& p, Quat a, Quat b, Quat q, float t);
    static Quat SquadTangent(const Quat& before, const Quat& center, const Quat& after);
    static Quat LnDif(const Quat& a, const Quat& b) { return Log(a.inverse() * b); }
    static Quat Log(const Quat& q);
    static Quat Exp(const Quat& q);
    static Quat Normalize(const Quat& q);
    // Doesn't look for the shorter way, and doesn't normalise.
    static Quat Slerp(const Quat& p, const Quat& q, float t);
    static Quat Nlerp(const Quat& p, const Quat& q, float t);
    static Quat GetQuatConjugate(const Quat& q) { return q.inverse(); }

    static float SignedAngle(const Vec3& from, const Vec3& to, const Vec3& up);
    // Into [-max, -min]: the camera counts its pitch downwards.
    static float ClampAngle(float angle, float min, float max);
    static bool Approximately(const Vec3& v3, float v, float e);
};

// Spheres against a view, for every entity in every frame: planes as four floats, normal and distance.
class MathematicsUtils {
public:
    using Planes = std::array<Vec4, 6>;

    // Into one array that all share.
    static const Planes& CalculateFrustumPlanesF4(const Frustum& view) {
        CalculateFrustumPlanesF4(view, s_FrustumPlaneFloat4);
        return s_FrustumPlaneFloat4;
    }
    static void CalculateFrustumPlanesF4(const Frustum& view, std::span<Vec4, 6> frustumPlaneFloat4);
    // `boundingSphere` is centre and radius. -1 outside, else 1, also when the sphere crosses a plane.
    static int SphereInFrustum(const Vec4& boundingSphere, std::span<const Vec4> frustumPlanes);

private:
    static Planes s_FrustumPlaneFloat4;
};

class NumberConverter {
public:
    // 0 when it doesn't fit.
    static int ToInt32(int64_t val) { return val == static_cast<int32_t>(val) ? static_cast<int32_t>(val) : 0; }
};

}  // namespace client
