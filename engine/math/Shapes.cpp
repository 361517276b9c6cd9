/*
 * Tests boxes, planes and view volumes against points, rays and each other. Boxes are compared
 * axis by axis through their lowest and highest corners. Planes work with signed distances,
 * positive on the side of the normal, and a volume is a set of planes whose positive sides
 * overlap. Frustum takes its planes from a matrix and shares the box test with the free
 * Intersects.
 */
#include "engine/math/Shapes.h"

namespace engine {

bool Bounds::Contains(const Vec3& p) const {
    Vec3 low = min(), high = max();
    return p.x >= low.x && p.x <= high.x && p.y >= low.y && p.y <= high.y && p.z >= low.z && p.z <= high.z;
}

bool Bounds::Intersects(const Bounds& o) const {
    Vec3 low = min(), high = max(), otherLow = o.min(), otherHigh = o.max();
    return low.x <= otherHigh.x && high.x >= otherLow.x && low.y <= otherHigh.y && high.y >= otherLow.y &&
           low.z <= otherHigh.z && high.z >= otherLow.z;
}

// Cuts the ray's line down to the stretch between each pair of faces. With the center at (0, 0,
// 5), extents of 1 and a ray from the origin along +z, `enter` becomes 4 and `leave` 6.
bool Bounds::IntersectRay(const Ray& ray, float* distance) const {
    float enter = -kInfinity, leave = kInfinity;
    for (int axis = 0; axis < 3; ++axis) {
        float toCenter = center[axis] - ray.origin[axis], half = extents[axis], along = ray.direction[axis];
        // The ray runs parallel to these faces: it is between them along its whole length or
        // never, and dividing by `along` must be avoided.
        if (along == 0) {
            if (std::fabs(toCenter) > half) return false;
            continue;
        }
        float a = (toCenter - half) / along, b = (toCenter + half) / along;
        // A negative direction meets the far face first, so a and b may be in either order.
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    // An empty stretch means a miss; a negative `leave` means that the box is behind the ray.
    if (enter > leave || leave < 0) return false;
    if (distance) *distance = enter;
    return true;
}

Bounds Bounds::Transformed(const Matrix4& t) const {
    Vec3 e;
    // Absolute values pick the corner that lies farthest along each new axis. A turn of 45 degrees
    // around y makes extents of 1 about 1.414 in x and z.
    for (int row = 0; row < 3; ++row)
        e[row] = std::fabs(t(row, 0)) * extents.x + std::fabs(t(row, 1)) * extents.y + std::fabs(t(row, 2)) * extents.z;
    return {t.Point(center), e};
}

Plane Plane::Through(const Vec3& point, const Vec3& normal) {
    Vec3 unit = normal.normalized();
    // A normal of length 1e-5 or less becomes zero; the plane then gives distance 0 for every
    // point.
    return {unit, -Dot(unit, point)};
}

Plane Plane::Through(const Vec3& a, const Vec3& b, const Vec3& c) {
    return Through(a, Cross(b - a, c - a));
}

bool Plane::Raycast(const Ray& ray, float& enter) const {
    float along = Dot(ray.direction, normal);
    // From height 10 straight down to the plane y = 0, `along` is -1 and `enter` 10. A ray that
    // starts on the plane gets 0 and so counts as a miss.
    enter = std::fabs(along) < 1e-6f ? 0 : -Distance(ray.origin) / along;
    return enter > 0;
}

Frustum::Frustum(const Matrix4& t) {
    // A point is inside if its transformed x, y and z lie between -w and w. Adding a row to row 3
    // gives the lower limit, subtracting it the upper one.
    auto plane = [&](int row, float sign) {
        Vec3 n{t(3, 0) + sign * t(row, 0), t(3, 1) + sign * t(row, 1), t(3, 2) + sign * t(row, 2)};
        float length = n.length();
        // Both parts are divided by the same length, so that Distance returns true distances.
        return Plane{n / length, (t(3, 3) + sign * t(row, 3)) / length};
    };
    // The order must match the enum Side.
    planes = {plane(0, 1), plane(0, -1), plane(1, 1), plane(1, -1), plane(2, 1), plane(2, -1)};
}

bool Frustum::Contains(const Vec3& point) const {
    return std::all_of(planes.begin(), planes.end(), [&](auto& plane) { return plane.Distance(point) >= 0; });
}

bool Frustum::Intersects(const Bounds& box) const {
    return engine::Intersects(planes, box);
}

bool Intersects(std::span<const Plane> planes, const Bounds& box) {
    return std::all_of(planes.begin(), planes.end(), [&](auto& plane) {
        const Vec3 &n = plane.normal, &e = box.extents;
        // How far the box extends along the normal. A box is rejected only if it lies wholly
        // behind one plane; with no planes, the result is true.
        float reach = std::fabs(n.x) * e.x + std::fabs(n.y) * e.y + std::fabs(n.z) * e.z;
        return plane.Distance(box.center) + reach >= 0;
    });
}

bool HeightOn(const Vec3& a, const Vec3& b, const Vec3& c, float x, float z, float& height) {
    // Twice the signed area of the triangle seen from above. It is 0 if the triangle is vertical;
    // its sign cancels out below, so either winding works.
    const float whole = (b.x - a.x) * (c.z - a.z) - (c.x - a.x) * (b.z - a.z);
    if (whole == 0) return false;
    // toB and toC are the steps along the edges from a to b and from a to c that lead to (x, z).
    const float toB = ((x - a.x) * (c.z - a.z) - (c.x - a.x) * (z - a.z)) / whole;
    const float toC = ((b.x - a.x) * (z - a.z) - (x - a.x) * (b.z - a.z)) / whole;
    constexpr float slack = 1e-5f;  // so that no line passes between two neighbouring triangles
    if (toB < -slack || toC < -slack || toB + toC > 1 + slack) return false;
    height = a.y + toB * (b.y - a.y) + toC * (c.y - a.y);
    return true;
}

}  // namespace engine
