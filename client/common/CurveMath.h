// Curves through or along points, and interpolation of rotations. `t` runs from 0 to 1 and is never clamped.
//
//     position = CurveMath::CalculateCatmullRom(before, from, to, behind, t);
#pragma once

#include "client/Common.h"
#include "engine/math/Bezier.h"
#include "engine/math/Shapes.h"

namespace client {

class CurveMath {
public:
    // Runs from p to q; a and b are the control points.
    static Vec3 CalculateBezier(float t, const Vec3& p, const Vec3& a, const Vec3& b, const Vec3& q) {
        return Bezier(p, a, b, q, t);
    }
    static Vec2 CalculateBezier(float t, Vec2 p, Vec2 a, Vec2 b, Vec2 q) { return Bezier(p, a, b, q, t); }
    // Runs from p to b; q and a are the control points. Note that the order differs from CalculateBezier.
    static float CalculateCubic(float p, float a, float b, float q, float t) { return Bezier(p, q, a, b, t); }

    // Runs from a to b; p is the point before a, q the one after b. V is float, Vec2 or Vec3.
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

    // Interpolates smoothly from p to q; a is the key before p, b the one after q.
    static Quat CalculateCubic(const Quat& p, Quat a, Quat b, Quat q, float t);
    static Quat SquadTangent(const Quat& before, const Quat& center, const Quat& after);
    static Quat LnDif(const Quat& a, const Quat& b) { return Log(a.inverse() * b); }
    static Quat Log(const Quat& q);
    static Quat Exp(const Quat& q);
    static Quat Normalize(const Quat& q);
    // These interpolate directly from p to q, even if that is the longer way around, and don't normalise the result.
    static Quat Slerp(const Quat& p, const Quat& q, float t);
    static Quat Nlerp(const Quat& p, const Quat& q, float t);
    static Quat GetQuatConjugate(const Quat& q) { return q.inverse(); }

    static float SignedAngle(const Vec3& from, const Vec3& to, const Vec3& up);
    // Clamps to [-max, -min], since the camera's pitch is negative when it looks up.
    static float ClampAngle(float angle, float min, float max);
    static bool Approximately(const Vec3& v3, float v, float e);
};

// Tests spheres against the view frustum, for every entity in every frame. Each plane is a Vec4 of normal and distance.
class MathematicsUtils {
public:
    using Planes = std::array<Vec4, 6>;

    // Returns a shared array, which the next call overwrites.
    static const Planes& CalculateFrustumPlanesF4(const Frustum& view) {
        CalculateFrustumPlanesF4(view, s_FrustumPlaneFloat4);
        return s_FrustumPlaneFloat4;
    }
    static void CalculateFrustumPlanesF4(const Frustum& view, std::span<Vec4, 6> frustumPlaneFloat4);
    // Tests a sphere; `boundingSphere` holds centre and radius. Returns -1 if it is outside, else 1, even if it only
    // intersects.
    static int SphereInFrustum(const Vec4& boundingSphere, std::span<const Vec4> frustumPlanes);

private:
    static Planes s_FrustumPlaneFloat4;
};

class NumberConverter {
public:
    // Returns the number, or 0 if it doesn't fit into 32 bits.
    static int ToInt32(int64_t val) { return val == static_cast<int32_t>(val) ? static_cast<int32_t>(val) : 0; }
};

}  // namespace client
