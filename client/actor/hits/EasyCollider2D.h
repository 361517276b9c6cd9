// Flat areas on the ground, and whether somebody stands in them: as a point, or as a disk when he has a radius. Heights
// don't count: a place (x, y, z) is the point (x, z). Degrees turn as headings do.
//
//     EasyCollider2D::Fan fan;
//     fan.Setup(wolf.position(), wolf.forward(), 5, 90);
//     if (float distance; fan.Intersect(hero.position(), 0.5f, distance)) Bite(hero);
#pragma once

#include "engine/math/Vec.h"

namespace client::EasyCollider2D {

using engine::Vec2;
using engine::Vec3;

struct Circle {
    Vec2 center;
    float radius = 0;

    void Setup(const Vec3& worldCenter, float r);
    bool Intersect(const Vec3& point, float r, float& distance) const;  // from the centre
};

struct Fan {
    Vec2 center, forward;
    float radius = 0, angle = 0;  // the whole opening

    void Setup(const Vec3& worldCenter, const Vec3& worldForward, float r, float degrees);
    bool Intersect(const Vec3& point, float r, float& distance) const;  // tells no distance
};

struct Rectangle {
    Vec2 center, offset;  // the offset lies in its own frame: (0, height / 2) puts it in front of the centre
    float width = 0, height = 0, angle = 0;

    void Setup(const Vec3& worldCenter, Vec2 frameOffset, float w, float h, float degrees);
    // Of a point from the centre; of a disk sideways, lengthways or to the corner.
    bool Intersect(const Vec3& point, float r, float& distance) const;
};

}  // namespace client::EasyCollider2D
