// A flat shape for touches, seen along z: a valley on the world map, a button that is no rectangle. Rays pass it.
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

    // Where the outline crosses itself, what it goes round twice is outside.
    bool Contains(const Vec3& worldPoint) const;

    BOOST_DESCRIBE_CLASS(PolygonCollider, (Component), (points, offset, Contains), (), ())
};

}  // namespace engine
