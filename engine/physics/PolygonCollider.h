// A flat shape for touches, seen along z, such as a valley on the world map or a button that isn't a rectangle.
// Raycasts don't hit it.
//
//     valley.points = {{0, 0}, {40, 10}, {25, 60}};       // in the object's own x and y, one corner after the other
//     if (valley.Contains(camera.ScreenToWorldPoint(touch))) ...
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Vec.h"

namespace engine {

class PolygonCollider : public Component {
public:
    std::vector<Vec2> points;
    Vec2 offset;

    // Returns whether the outline surrounds the point, seen along z. Where the outline crosses itself, areas that it
    // surrounds twice are outside.
    bool Contains(const Vec3& worldPoint) const;

    BOOST_DESCRIBE_CLASS(PolygonCollider, (Component), (points, offset, Contains), (), ())
};

}  // namespace engine
