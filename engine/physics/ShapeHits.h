// Finds where a ray enters a box, a sphere or a capsule, and how far a point is from them, by exact arithmetic.
// Bullet's own tests of such shapes are approximate.
//
//     SurfaceHit hit;
//     if (EnterBox(halfSize, origin, direction, hit)) ...    // all in the shape's own frame, around its centre
//
// The direction must have length 1. A ray that starts inside a shape doesn't enter it.
#pragma once

#include "engine/math/Vec.h"

namespace engine {

struct SurfaceHit {
    float distance = 0;
    Vec3 normal;
};

bool EnterBox(const Vec3& halfSize, const Vec3& origin, const Vec3& direction, SurfaceHit& hit);
bool EnterSphere(float radius, const Vec3& origin, const Vec3& direction, SurfaceHit& hit);
// Finds where a ray enters a capsule, which reaches `halfLength` along `axis` to both sides, with a round end on each.
bool EnterCapsule(int axis, float halfLength, float radius, const Vec3& origin, const Vec3& direction, SurfaceHit& hit);

// Squared distances from a point to a box, to the core of a capsule and to a triangle; 0 inside.
float SqrDistanceToBox(const Vec3& halfSize, const Vec3& point);
float SqrDistanceToCore(int axis, float halfLength, const Vec3& point);
float SqrDistanceToTriangle(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& point);

// Returns 1 / direction for each axis, for PassesBox.
Vec3 InverseOf(const Vec3& direction);
// Finds where a line enters and leaves a box. `inverse` is the result of InverseOf for the line's direction.
bool PassesBox(const Vec3& low, const Vec3& high, const Vec3& origin, const Vec3& inverse, float& enter, float& leave);

}  // namespace engine
