#include "engine/physics/PolygonCollider.h"

#include "engine/core/Transform.h"

namespace engine {

// Transforms the corners into the world, and not the point into the object: the matrix of a flat object has no inverse.
bool PolygonCollider::Contains(const Vec3& worldPoint) const {
    if (points.size() < 3) return false;
    const Matrix4& place = transform().localToWorld();
    auto corner = [&](const Vec2& point) { return place.Point({point.x + offset.x, point.y + offset.y, 0}); };
    bool inside = false;
    Vec3 from = corner(points.back());
    for (const Vec2& point : points) {
        const Vec3 to = corner(point);
        if ((from.y > worldPoint.y) != (to.y > worldPoint.y) &&
            worldPoint.x < from.x + (to.x - from.x) * (worldPoint.y - from.y) / (to.y - from.y))
            inside = !inside;
        from = to;
    }
    return inside;
}

}  // namespace engine
