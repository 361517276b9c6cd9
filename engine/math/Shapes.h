// Plain shapes and tests on them: rectangles, boxes, rays, planes, and the volume that a camera sees.
//
//     Frustum view(camera.projection() * camera.view());
//     if (view.Intersects(renderer.bounds())) Draw(renderer);
#pragma once

#include "engine/math/Matrix4.h"

namespace engine {

// A rectangle, given by its lower left corner and its size. A point on the left or lower edge is inside, one on the
// right or upper edge isn't.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect MinMax(float xMin, float yMin, float xMax, float yMax) {
        return {xMin, yMin, xMax - xMin, yMax - yMin};
    }

    constexpr float xMin() const { return x; }
    constexpr float yMin() const { return y; }
    constexpr float xMax() const { return x + width; }
    constexpr float yMax() const { return y + height; }
    constexpr Vec2 position() const { return {x, y}; }
    constexpr Vec2 size() const { return {width, height}; }
    constexpr Vec2 center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vec2 min() const { return {x, y}; }
    constexpr Vec2 max() const { return {x + width, y + height}; }

    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < xMax() && p.y >= y && p.y < yMax(); }
    // Touching edges don't count.
    constexpr bool Overlaps(const Rect& o) const {
        return o.xMax() > x && o.x < xMax() && o.yMax() > y && o.y < yMax();
    }
};
BOOST_DESCRIBE_STRUCT(Rect, (), (x, y, width, height))

struct Ray {
    Vec3 origin, direction = Vec3::forward;  // `direction` is a unit vector

    constexpr Vec3 At(float distance) const { return origin + direction * distance; }
};
BOOST_DESCRIBE_STRUCT(Ray, (), (origin, direction))

// An axis-aligned box. `extents` is half its size. Its surface belongs to it.
struct Bounds {
    Vec3 center, extents;

    static constexpr Bounds FromSize(const Vec3& center, const Vec3& size) { return {center, size * 0.5f}; }
    static constexpr Bounds MinMax(const Vec3& min, const Vec3& max) {
        Vec3 extents = (max - min) * 0.5f;
        return {min + extents, extents};
    }

    constexpr Vec3 min() const { return center - extents; }
    constexpr Vec3 max() const { return center + extents; }
    constexpr Vec3 size() const { return extents * 2; }

    constexpr void Encapsulate(const Vec3& point) { *this = MinMax(Min(min(), point), Max(max(), point)); }
    constexpr void Encapsulate(const Bounds& o) { *this = MinMax(Min(min(), o.min()), Max(max(), o.max())); }
    // Grows the size by `amount`, half of it on each side.
    constexpr void Expand(float amount) { extents += Vec3{amount, amount, amount} * 0.5f; }

    bool Contains(const Vec3& point) const;
    bool Intersects(const Bounds& other) const;
    // Returns whether the ray hits the box. `distance` receives where the ray's line enters the box: a negative number
    // if the ray starts inside.
    bool IntersectRay(const Ray& ray, float* distance = nullptr) const;
    Vec3 ClosestPoint(const Vec3& point) const { return Max(min(), Min(max(), point)); }
    float SqrDistance(const Vec3& point) const { return engine::SqrDistance(ClosestPoint(point), point); }
    // Returns the axis-aligned box around this one after a transformation.
    Bounds Transformed(const Matrix4& matrix) const;
};
BOOST_DESCRIBE_STRUCT(Bounds, (), (center, extents))

constexpr bool operator==(const Bounds& a, const Bounds& b) {
    return a.center == b.center && a.extents == b.extents;
}

// All points p with dot(normal, p) + distance = 0; the normal's side is positive.
struct Plane {
    Vec3 normal = Vec3::up;
    float distance = 0;

    static Plane Through(const Vec3& point, const Vec3& normal);
    // From three points, clockwise when seen from the side that the normal points to.
    static Plane Through(const Vec3& a, const Vec3& b, const Vec3& c);

    constexpr float Distance(const Vec3& point) const { return Dot(normal, point) + distance; }
    // Finds the distance `enter` at which the ray meets the plane. Returns false if the ray runs along the plane or
    // away from it; `enter` is then 0 or negative.
    bool Raycast(const Ray& ray, float& enter) const;
};
BOOST_DESCRIBE_STRUCT(Plane, (), (normal, distance))

// Six planes whose normals point inward.
struct Frustum {
    enum Side { Left, Right, Bottom, Top, Near, Far };
    std::array<Plane, 6> planes;

    Frustum() = default;
    // From projection * view; the planes are in world space.
    explicit Frustum(const Matrix4& viewProjection);

    bool Contains(const Vec3& point) const;
    // Returns whether a part of the box may be inside the volume. Close to its corners, this is also true for some
    // boxes outside.
    bool Intersects(const Bounds& box) const;
};

bool Intersects(std::span<const Plane> planes, const Bounds& box);

// Finds the height at which the vertical line through (x, z) meets a triangle. Returns false if it doesn't; the edges
// belong to the triangle.
bool HeightOn(const Vec3& a, const Vec3& b, const Vec3& c, float x, float z, float& height);

}  // namespace engine
