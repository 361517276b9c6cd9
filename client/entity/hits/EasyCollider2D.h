// Flat areas on the ground, for skills and warnings: who stands inside? Heights don't count; a place is (x, z).
//
//     Fan claw;
//     claw.Setup(wolf.position(), wolf.forward(), 3, 90);
//     float distance = 0;
//     if (claw.IntersectCircle(hare.position(), 0.5f, distance)) ...      // a creature half a metre wide
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace engine {
class LineRenderer;
}

namespace client::EasyCollider2D {

// Each tells of a point, and of a disk around it. `distance` is written on a hit, by those that know one.
struct Circle {
    Vec2 center;
    float radius = 0;

    void Setup(const Vec3& worldCenter, float newRadius);
    bool Intersect(const Vec3& point, float& distance) const { return IntersectCircle(point, 0, distance); }
    bool IntersectCircle(const Vec3& point, float diskRadius, float& distance) const;
    void Draw(Vec2 position, float heightOffset, LineRenderer& line) const;
};

struct Fan {
    Vec2 center, forward;  // its tip, and a direction of length 1
    float radius = 0;
    float angle = 0;  // degrees, the whole opening

    void Setup(const Vec3& worldCenter, const Vec3& worldForward, float newRadius, float degrees);
    bool Intersect(const Vec3& point, float& distance) const { return IntersectCircle(point, 0, distance); }
    bool IntersectCircle(const Vec3& point, float diskRadius, float& distance) const;
    void Draw(Vec2 position, float heightOffset, LineRenderer& line) const;

private:
    Vec2 edge_;  // the end of its side: along its middle, and beside it
};

// Turned about `center`; its middle lies at `offset` from there, in its own directions.
struct Rectangle {
    Vec2 center, offset;
    float width = 0, height = 0;

    void Setup(const Vec3& worldCenter, Vec2 newOffset, float newWidth, float newHeight, float degrees);
    // The edges are inside; the distance is that from the centre.
    bool Intersect(const Vec3& point, float& distance) const;
    // The distance is that from its middle line, or from its corner.
    bool IntersectCircle(const Vec3& point, float diskRadius, float& distance) const;
    Vec2 Right() const { return {axis_.x, -axis_.y}; }
    void Draw(Vec2 position, float heightOffset, LineRenderer& line) const;

private:
    Vec2 ToMiddle(const Vec3& point) const;
    Vec2 axis_{1, 0};  // cosine and sine of its turn
};

// Its top and bottom are parallel.
struct Trapezoid {
    Vec2 center, offset;
    float height = 0;
    float bottomLeft = 0, bottomRight = 0, topLeft = 0, topRight = 0;  // from its middle

    void Setup(const Vec3& worldCenter, Vec2 newOffset, float topLength, float bottomLength, float leftLength,
               float rightLength, float degrees);
    bool Intersect(const Vec3& point) const;
    void Draw(float heightOffset, LineRenderer& line) const;

private:
    Vec2 axis_{1, 0};
};

}  // namespace client::EasyCollider2D
