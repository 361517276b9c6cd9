// Vectors. The world is left-handed, in metres: x right, y up, z forward.
//
//     Vec3 step = MoveTowards(position, target, speed * delta);
//     if (Distance(a, b) < 2) ...
//
// == means "equal but for rounding" (squared distance below 1e-10). * and / between vectors go component by component.
#pragma once

#include "engine/math/Scalar.h"

namespace engine {

// Has no constructors, so that braces fill the fields in order and constants can be built at
// compile time.
struct Vec2 {
    float x = 0, y = 0;

    // Only declared here, since a type is incomplete within its own body; the values follow below
    // the structs.
    static const Vec2 zero, one, up, down, left, right;

    constexpr Vec2& operator+=(Vec2 b) {
        x += b.x;
        y += b.y;
        return *this;
    }
    constexpr Vec2& operator-=(Vec2 b) {
        x -= b.x;
        y -= b.y;
        return *this;
    }
    constexpr Vec2& operator*=(float f) {
        x *= f;
        y *= f;
        return *this;
    }
    // Doesn't test the divisor: with 0, the components become infinite or NaN. Callers must rule
    // that out, or use normalized().
    constexpr Vec2& operator/=(float f) {
        x /= f;
        y /= f;
        return *this;
    }

    // Saves the root when lengths are only compared; the other side must then be squared, too. (3,
    // 4) gives 25, to be compared with 5 * 5.
    constexpr float sqrLength() const { return x * x + y * y; }
    float length() const { return std::sqrt(sqrLength()); }
    // As with Vec3, a length of 1e-5 or less gives zero instead of a division.
    Vec2 normalized() const;
};
// Lists the fields for code that goes through them by reflection. A new field must be added here
// as well, or such code won't see it.
BOOST_DESCRIBE_STRUCT(Vec2, (), (x, y))

struct Vec3 {
    float x = 0, y = 0, z = 0;

    // The directions follow the world's axes: Cross(up, forward) is right.
    static const Vec3 zero, one, up, down, left, right, forward, back;

    constexpr Vec3& operator+=(const Vec3& b) {
        x += b.x;
        y += b.y;
        z += b.z;
        return *this;
    }
    constexpr Vec3& operator-=(const Vec3& b) {
        x -= b.x;
        y -= b.y;
        z -= b.z;
        return *this;
    }
    constexpr Vec3& operator*=(float f) {
        x *= f;
        y *= f;
        z *= f;
        return *this;
    }
    constexpr Vec3& operator/=(float f) {
        x /= f;
        y /= f;
        z /= f;
        return *this;
    }
    // Lets loops go over the axes, as Bounds::IntersectRay does. The index isn't checked: anything
    // but 0 and 1 means z.
    constexpr float& operator[](int i) { return i == 0 ? x : i == 1 ? y : z; }
    // Returns a copy, so a const vector can't be changed through it.
    constexpr float operator[](int i) const { return i == 0 ? x : i == 1 ? y : z; }

    constexpr float sqrLength() const { return x * x + y * y + z * z; }
    float length() const { return std::sqrt(sqrLength()); }
    // A vector of length 1e-5 or less becomes zero.
    Vec3 normalized() const;
    // The position on the ground: x and z.
    constexpr Vec2 xz() const { return {x, z}; }
    // Drops z without any projection.
    constexpr Vec2 xy() const { return {x, y}; }
};
BOOST_DESCRIBE_STRUCT(Vec3, (), (x, y, z))

struct Vec4 {
    // w starts at 0, unlike the w of Quat, which starts at 1.
    float x = 0, y = 0, z = 0, w = 0;

    static const Vec4 zero, one;

    constexpr Vec4& operator+=(const Vec4& b) {
        x += b.x;
        y += b.y;
        z += b.z;
        w += b.w;
        return *this;
    }
    constexpr Vec4& operator-=(const Vec4& b) {
        x -= b.x;
        y -= b.y;
        z -= b.z;
        w -= b.w;
        return *this;
    }
    constexpr Vec4& operator*=(float f) {
        x *= f;
        y *= f;
        z *= f;
        w *= f;
        return *this;
    }

    // w counts like the others: Vec4::one has a squared length of 4 and a length of 2.
    constexpr float sqrLength() const { return x * x + y * y + z * z + w * w; }
    float length() const { return std::sqrt(sqrLength()); }
    // Only drops w; x, y and z aren't divided by it.
    constexpr Vec3 xyz() const { return {x, y, z}; }
};
BOOST_DESCRIBE_STRUCT(Vec4, (), (x, y, z, w))

inline constexpr Vec2 Vec2::zero{0, 0}, Vec2::one{1, 1}, Vec2::up{0, 1}, Vec2::down{0, -1}, Vec2::left{-1, 0},
    Vec2::right{1, 0};
// Being inline, these constants can be defined in a header that many sources include, and each
// exists only once.
inline constexpr Vec3 Vec3::zero{0, 0, 0}, Vec3::one{1, 1, 1}, Vec3::up{0, 1, 0}, Vec3::down{0, -1, 0},
    Vec3::left{-1, 0, 0}, Vec3::right{1, 0, 0}, Vec3::forward{0, 0, 1}, Vec3::back{0, 0, -1};
inline constexpr Vec4 Vec4::zero{0, 0, 0, 0}, Vec4::one{1, 1, 1, 1};

constexpr Vec2 operator+(Vec2 a, Vec2 b) {
    return {a.x + b.x, a.y + b.y};
}
constexpr Vec2 operator-(Vec2 a, Vec2 b) {
    return {a.x - b.x, a.y - b.y};
}
constexpr Vec2 operator-(Vec2 a) {
    return {-a.x, -a.y};
}
// Not the dot product: (2, 3) * (4, 5) is (8, 15), while Dot gives 23.
constexpr Vec2 operator*(Vec2 a, Vec2 b) {
    return {a.x * b.x, a.y * b.y};
}
// Each component of b must differ from 0, or that component of the result is infinite or NaN.
constexpr Vec2 operator/(Vec2 a, Vec2 b) {
    return {a.x / b.x, a.y / b.y};
}
constexpr Vec2 operator*(Vec2 a, float f) {
    return {a.x * f, a.y * f};
}
// Allows the factor on the left, too; both orders give the same result.
constexpr Vec2 operator*(float f, Vec2 a) {
    return a * f;
}
constexpr Vec2 operator/(Vec2 a, float f) {
    return {a.x / f, a.y / f};
}
// Points less than 1e-5 apart are equal. This isn't transitive: a can equal b and b equal c while
// a and c differ, so it doesn't suit hashing or sorting.
constexpr bool operator==(Vec2 a, Vec2 b) {
    return (a - b).sqrLength() < 1e-10f;
}

constexpr Vec3 operator+(const Vec3& a, const Vec3& b) {
    return {a.x + b.x, a.y + b.y, a.z + b.z};
}
constexpr Vec3 operator-(const Vec3& a, const Vec3& b) {
    return {a.x - b.x, a.y - b.y, a.z - b.z};
}
constexpr Vec3 operator-(const Vec3& a) {
    return {-a.x, -a.y, -a.z};
}
constexpr Vec3 operator*(const Vec3& a, const Vec3& b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}
constexpr Vec3 operator/(const Vec3& a, const Vec3& b) {
    return {a.x / b.x, a.y / b.y, a.z / b.z};
}
constexpr Vec3 operator*(const Vec3& a, float f) {
    return {a.x * f, a.y * f, a.z * f};
}
constexpr Vec3 operator*(float f, const Vec3& a) {
    return a * f;
}
constexpr Vec3 operator/(const Vec3& a, float f) {
    return {a.x / f, a.y / f, a.z / f};
}
// The limit is absolute, not relative. Around 1000, neighbouring floats are already about 6e-5
// apart, so there only identical components pass.
constexpr bool operator==(const Vec3& a, const Vec3& b) {
    return (a - b).sqrLength() < 1e-10f;
}

constexpr Vec4 operator+(const Vec4& a, const Vec4& b) {
    return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
}
constexpr Vec4 operator-(const Vec4& a, const Vec4& b) {
    return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w};
}
constexpr Vec4 operator*(const Vec4& a, float f) {
    return {a.x * f, a.y * f, a.z * f, a.w * f};
}
constexpr Vec4 operator/(const Vec4& a, float f) {
    return {a.x / f, a.y / f, a.z / f, a.w / f};
}
// A difference in w alone is enough to make two vectors unequal.
constexpr bool operator==(const Vec4& a, const Vec4& b) {
    return (a - b).sqrLength() < 1e-10f;
}

constexpr float Dot(Vec2 a, Vec2 b) {
    return a.x * b.x + a.y * b.y;
}
// For unit vectors this is the cosine of the angle between them: 1 for the same direction, 0 for a
// right angle, -1 for opposite ones.
constexpr float Dot(const Vec3& a, const Vec3& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr float Dot(const Vec4& a, const Vec4& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
// The result is perpendicular to both, and its length is the area of the parallelogram that they
// span, so parallel vectors give zero. Swapping a and b flips the sign, on which SignedAngle and
// Plane::Through depend.
constexpr Vec3 Cross(const Vec3& a, const Vec3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

inline float Distance(Vec2 a, Vec2 b) {
    return (a - b).length();
}
inline float Distance(const Vec3& a, const Vec3& b) {
    return (a - b).length();
}
// Cheaper than Distance for comparisons, as it takes no root; compare it with the squared limit,
// such as 4 for a distance of 2.
constexpr float SqrDistance(Vec2 a, Vec2 b) {
    return (a - b).sqrLength();
}
constexpr float SqrDistance(const Vec3& a, const Vec3& b) {
    return (a - b).sqrLength();
}

// Works component by component, so the result may be neither input: (1, 5, 0) and (3, 2, 0) give
// (1, 2, 0). Bounds::Encapsulate builds the corners of the enlarged box this way.
constexpr Vec3 Min(const Vec3& a, const Vec3& b) {
    return {a.x < b.x ? a.x : b.x, a.y < b.y ? a.y : b.y, a.z < b.z ? a.z : b.z};
}
// Together with Min, this clamps a point to a box, as in Bounds::ClosestPoint.
constexpr Vec3 Max(const Vec3& a, const Vec3& b) {
    return {a.x > b.x ? a.x : b.x, a.y > b.y ? a.y : b.y, a.z > b.z ? a.z : b.z};
}
constexpr Vec2 Min(Vec2 a, Vec2 b) {
    return {a.x < b.x ? a.x : b.x, a.y < b.y ? a.y : b.y};
}
constexpr Vec2 Max(Vec2 a, Vec2 b) {
    return {a.x > b.x ? a.x : b.x, a.y > b.y ? a.y : b.y};
}

// A t outside 0 to 1 goes on along the line: from (0, 0) to (10, 0), 1.5 gives (15, 0).
constexpr Vec2 LerpUnclamped(Vec2 a, Vec2 b, float t) {
    return a + (b - a) * t;
}
// Because of rounding, t = 1 may miss b by a tiny amount.
constexpr Vec3 LerpUnclamped(const Vec3& a, const Vec3& b, float t) {
    return a + (b - a) * t;
}
constexpr Vec4 LerpUnclamped(const Vec4& a, const Vec4& b, float t) {
    return a + (b - a) * t;
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}
// Blends in a straight line, so the midpoint between two opposite directions is zero. Slerp
// follows the arc instead.
constexpr Vec3 Lerp(const Vec3& a, const Vec3& b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}
constexpr Vec4 Lerp(const Vec4& a, const Vec4& b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}

// Moves toward `target` by at most `step`, never past it; a negative step moves away from it.
Vec2 MoveTowards(Vec2 value, Vec2 target, float step);
Vec3 MoveTowards(const Vec3& value, const Vec3& target, float step);
// Turns the direction by at most `degrees`, and changes the length by at most `lengthStep`.
Vec3 RotateTowards(const Vec3& value, const Vec3& target, float degrees, float lengthStep);
// Blends along the arc between two directions; their lengths are blended, too.
Vec3 Slerp(const Vec3& a, const Vec3& b, float t);
// The caller must keep `velocity` between the calls, one for each value that is smoothed, because
// every call reads and updates it.
Vec2 SmoothDamp(Vec2 value, Vec2 target, Vec2& velocity, float smoothTime, float maxSpeed, float deltaTime);
// maxSpeed limits the length of the whole vector, not each component, so the limit doesn't bend
// the path.
Vec3 SmoothDamp(const Vec3& value, const Vec3& target, Vec3& velocity, float smoothTime, float maxSpeed,
                float deltaTime);

// Returns the angle between the vectors, from 0 to 180 degrees; 0 if one of them is zero.
float Angle(Vec2 a, Vec2 b);
float Angle(const Vec3& a, const Vec3& b);
// Returns the angle from a to b, from -180 to 180 degrees: positive if the turn is clockwise, seen from the tip of
// `axis`.
float SignedAngle(const Vec3& a, const Vec3& b, const Vec3& axis);
// Returns the heading of a direction on the ground, from 0 to 360: 0 is +z, 90 is +x.
float Heading(const Vec3& direction);
// The reverse of Heading: returns a unit vector with y = 0, so 90 gives +x.
Vec3 HeadingDirection(float degrees);

// Returns the part of v that runs along `onto`, or zero if `onto` is practically zero. Subtracting
// the result from v leaves the perpendicular part.
Vec3 Project(const Vec3& v, const Vec3& onto);
// Shortens the vector but keeps its direction; one that isn't too long comes back unchanged.
Vec2 ClampLength(Vec2 v, float length);
Vec3 ClampLength(const Vec3& v, float length);

// One infinite or NaN component is enough for false. == can't replace this check, because such a
// vector doesn't even equal itself.
inline bool IsFinite(const Vec3& v) {
    return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z);
}

}  // namespace engine
