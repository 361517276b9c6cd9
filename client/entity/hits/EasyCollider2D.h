// Flat areas on the ground, for skills and warnings, with tests whether something is inside. Heights are ignored;
// positions are (x, z).
//
//     Fan claw;
//     claw.Setup(wolf.position(), wolf.forward(), 3, 90);
//     float distance = 0;
//     if (claw.IntersectCircle(hare.position(), 0.5f, distance)) ...      // a creature with a radius of half a metre
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace engine {
class LineRenderer;
}

namespace client::EasyCollider2D {

// Each shape can be tested against a point and a disk. On a hit, `Circle` and `Rectangle` also set `distance`.
struct Circle {
    Vec2 center;
    float radius = 0;

    void Setup(const Vec3& worldCenter, float newRadius);
    bool Intersect(const Vec3& point, float& distance) const { return IntersectCircle(point, 0, distance); }
    bool IntersectCircle(const Vec3& point, float diskRadius, float& distance) const;
    void Draw(Vec2 position, float heightOffset, LineRenderer& line) const;
};

struct Fan {
    Vec2 center, forward;  // the fan's tip, and its direction as a unit vector
    float radius = 0;
    float angle = 0;  // opening angle in degrees

    void Setup(const Vec3& worldCenter, const Vec3& worldForward, float newRadius, float degrees);
    bool Intersect(const Vec3& point, float& distance) const { return IntersectCircle(point, 0, distance); }
    bool IntersectCircle(const Vec3& point, float diskRadius, float& distance) const;
    void Draw(Vec2 position, float heightOffset, LineRenderer& line) const;

private:
    Vec2 edge_;  // direction of a straight side as a unit vector: x along `forward`, y sideways
};

// A rectangle that is rotated about `center`. Its middle lies at `offset` from there, along the rectangle's own axes.
struct Rectangle {
    Vec2 center, offset;
    float width = 0, height = 0;

    void Setup(const Vec3& worldCenter, Vec2 newOffset, float newWidth, float newHeight, float degrees);
    // Points on the edge are inside. `distance` is measured from `center`.
    bool Intersect(const Vec3& point, float& distance) const;
    // Returns whether the rectangle touches a disk with the centre `point`. If this centre lies diagonally beyond a
    // corner, `distance` is measured from the corner, otherwise from one of the rectangle's middle lines.
    bool IntersectCircle(const Vec3& point, float diskRadius, float& distance) const;
    Vec2 Right() const { return {axis_.x, -axis_.y}; }
    void Draw(Vec2 position, float heightOffset, LineRenderer& line) const;

private:
    Vec2 ToMiddle(const Vec3& point) const;
    Vec2 axis_{1, 0};  // cosine and sine of the rotation
};

// A trapezoid with parallel top and bottom.
struct Trapezoid {
    Vec2 center, offset;
    float height = 0;
    float bottomLeft = 0, bottomRight = 0, topLeft = 0, topRight = 0;  // x coordinates relative to the middle

    void Setup(const Vec3& worldCenter, Vec2 newOffset, float topLength, float bottomLength, float leftLength,
               float rightLength, float degrees);
    bool Intersect(const Vec3& point) const;
    void Draw(float heightOffset, LineRenderer& line) const;

private:
    Vec2 axis_{1, 0};
};

}  // namespace client::EasyCollider2D
