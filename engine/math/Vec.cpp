/*
 * Does the vector maths that needs roots, angles or springs. Templates hold the steps that work
 * for several sizes, and the public overloads only pick the type; Number lets a plain float use
 * the same spring. Turning and blending of directions go through quaternions, with the length
 * handled separately.
 */
#include "engine/math/Vec.h"

#include "engine/math/Quat.h"

namespace engine {
namespace {

constexpr float kShortest = 1e-5f;  // shorter vectors have no direction

template <class V>
V Normalized(const V& v) {
    float length = v.length();
    return length > kShortest ? v / length : V{};
}

template <class V>
V MoveTowardsAny(const V& value, const V& target, float step) {
    V delta = target - value;
    float sqr = delta.sqrLength();
    // The test for 0 prevents a division by zero below, even with a negative step. Such a step
    // skips the second test and so moves away from the target.
    if (sqr == 0 || (step >= 0 && sqr <= step * step)) return target;
    return value + delta / std::sqrt(sqr) * step;
}

template <class V>
float AngleAny(const V& a, const V& b) {
    float lengths = std::sqrt(a.sqrLength() * b.sqrLength());
    // Rounding can push the quotient slightly past 1, where acos returns NaN.
    return lengths < 1e-15f ? 0 : std::acos(Clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) * kRadToDeg;
}

template <class V>
V ClampLengthAny(const V& v, float length) {
    // Compares squares, so that only vectors that are too long need a root. A zero vector never
    // gets to the division.
    return v.sqrLength() > length * length ? v / v.length() * length : v;
}

// The exact solution of a critically damped spring, its exponential replaced by a series.
template <class V>
V SmoothDampAny(const V& value, V target, V& velocity, float smoothTime, float maxSpeed, float deltaTime,
                V (*limit)(const V&, float)) {
    // Keeps omega finite when the time is 0.
    smoothTime = std::max(0.0001f, smoothTime);
    float omega = 2 / smoothTime, x = omega * deltaTime;
    // Stands in for e^-x: at x = 1 it gives 1 / 2.715, about 0.368.
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    // The next steps move `target` if the distance is limited, but the check for overshoot needs
    // the real one.
    const V goal = target;
    // Limiting the distance limits the speed: with maxSpeed 10 and smoothTime 0.5, at most 5 units
    // pull on the value.
    V change = limit(value - target, maxSpeed * smoothTime);
    target = value - change;
    V push = (velocity + change * omega) * deltaTime;
    velocity = (velocity - push * omega) * decay;
    V result = target + (change + push) * decay;
    if (Dot(goal - value, result - goal) > 0) {  // past the goal: stop there
        result = goal;
        // The result equals the goal here, so the velocity becomes zero.
        velocity = deltaTime > 0 ? (result - goal) / deltaTime : V{};
    }
    return result;
}

// Wraps a float in the operators and the Dot that SmoothDampAny needs.
struct Number {
    float x = 0;
};
Number operator+(Number a, Number b) {
    return {a.x + b.x};
}
Number operator-(Number a, Number b) {
    return {a.x - b.x};
}
Number operator*(Number a, float f) {
    return {a.x * f};
}
Number operator/(Number a, float f) {
    return {a.x / f};
}
float Dot(Number a, Number b) {
    return a.x * b.x;
}

}  // namespace

float SmoothDamp(float value, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
    Number v{velocity};
    // The limit for a single number is a clamp to both signs; the vector versions shorten the
    // whole vector instead.
    Number result = SmoothDampAny<Number>({value}, {target}, v, smoothTime, maxSpeed, deltaTime,
                                          [](const Number& n, float most) { return Number{Clamp(n.x, -most, most)}; });
    velocity = v.x;
    return result.x;
}

Vec2 SmoothDamp(Vec2 value, Vec2 target, Vec2& velocity, float smoothTime, float maxSpeed, float deltaTime) {
    return SmoothDampAny<Vec2>(value, target, velocity, smoothTime, maxSpeed, deltaTime, ClampLengthAny<Vec2>);
}

Vec3 SmoothDamp(const Vec3& value, const Vec3& target, Vec3& velocity, float smoothTime, float maxSpeed,
                float deltaTime) {
    return SmoothDampAny<Vec3>(value, target, velocity, smoothTime, maxSpeed, deltaTime, ClampLengthAny<Vec3>);
}

Vec2 Vec2::normalized() const {
    return Normalized(*this);
}
Vec3 Vec3::normalized() const {
    return Normalized(*this);
}

Vec2 MoveTowards(Vec2 value, Vec2 target, float step) {
    return MoveTowardsAny(value, target, step);
}
Vec3 MoveTowards(const Vec3& value, const Vec3& target, float step) {
    return MoveTowardsAny(value, target, step);
}

Vec3 RotateTowards(const Vec3& value, const Vec3& target, float degrees, float lengthStep) {
    float length = value.length(), targetLength = target.length();
    // Without a direction there is nothing to turn, so the vector moves in a straight line.
    if (length <= kShortest || targetLength <= kShortest) return MoveTowards(value, target, lengthStep);
    // Takes at most `degrees` of the full turn, starting from no turn at all.
    Quat turn = RotateTowards(Quat::identity, Quat::FromTo(value, target), degrees);
    // The unit vector is turned first and then scaled: from length 2 to 5 with a lengthStep of 1,
    // the result has length 3.
    return turn * (value / length) * MoveTowards(length, targetLength, lengthStep);
}

Vec3 Slerp(const Vec3& a, const Vec3& b, float t) {
    t = Clamp01(t);
    float lengthA = a.length(), lengthB = b.length();
    if (lengthA <= kShortest || lengthB <= kShortest) return Lerp(a, b, t);
    // Blends from no turn to the full turn, so t = 0.5 of a right angle turns by 45 degrees.
    return Slerp(Quat::identity, Quat::FromTo(a, b), t) * (a / lengthA) * Lerp(lengthA, lengthB, t);
}

float Angle(Vec2 a, Vec2 b) {
    return AngleAny(a, b);
}
float Angle(const Vec3& a, const Vec3& b) {
    return AngleAny(a, b);
}
float SignedAngle(const Vec3& a, const Vec3& b, const Vec3& axis) {
    // Sign(0) is 1, so exactly opposite vectors give 180, not -180.
    return Angle(a, b) * Sign(Dot(axis, Cross(a, b)));
}

float Heading(const Vec3& direction) {
    // x comes first, so that 0 is +z and the angle grows toward +x. Toward -x, atan2 gives -90,
    // which becomes 270.
    float heading = std::atan2(direction.x, direction.z) * kRadToDeg;
    return heading < 0 ? heading + 360 : heading;
}
Vec3 HeadingDirection(float degrees) {
    return {std::sin(degrees * kDegToRad), 0, std::cos(degrees * kDegToRad)};
}

Vec3 Project(const Vec3& v, const Vec3& onto) {
    float sqr = onto.sqrLength();
    // Dividing by the squared length means that `onto` needn't be a unit vector: (3, 4, 0) onto
    // (2, 0, 0) gives 6 / 4 * 2 = 3 along x. A square too small for a normal float gives zero.
    return sqr < std::numeric_limits<float>::min() ? Vec3{} : onto * (Dot(v, onto) / sqr);
}

Vec2 ClampLength(Vec2 v, float length) {
    return ClampLengthAny(v, length);
}
Vec3 ClampLength(const Vec3& v, float length) {
    return ClampLengthAny(v, length);
}

}  // namespace engine
