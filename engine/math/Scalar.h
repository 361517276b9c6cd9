// Functions for numbers: blending, stepping and wrapping. Angles are degrees. The same names work on vectors (Vec.h),
// rotations (Quat.h) and colours (Color.h).
#pragma once

#include "engine/Common.h"

namespace engine {

inline constexpr float kPi = 3.14159265358979f;
inline constexpr float kDegToRad = kPi / 180;
inline constexpr float kRadToDeg = 180 / kPi;
inline constexpr float kInfinity = std::numeric_limits<float>::infinity();

// Unlike std::clamp, these accept bounds in the wrong order, which content and scripts may give; std::clamp ends the
// program.
constexpr float Clamp(float value, float low, float high) {
    return value < low ? low : value > high ? high : value;
}
constexpr int Clamp(int value, int low, int high) {
    return value < low ? low : value > high ? high : value;
}
constexpr float Clamp01(float value) {
    return Clamp(value, 0.0f, 1.0f);
}

constexpr float LerpUnclamped(float a, float b, float t) {
    return a + (b - a) * t;
}
constexpr float Lerp(float a, float b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}
// Returns where `value` lies between a and b, from 0 to 1; 0 if a equals b.
constexpr float InverseLerp(float a, float b, float value) {
    return a == b ? 0 : Clamp01((value - a) / (b - a));
}
// Like Lerp, but slow at both ends.
constexpr float SmoothStep(float a, float b, float t) {
    t = Clamp01(t);
    t = t * t * (3 - 2 * t);
    return b * t + a * (1 - t);
}

constexpr float Sign(float value) {
    return value >= 0 ? 1.0f : -1.0f;
}
// Wraps the value into [0, length).
inline float Repeat(float value, float length) {
    const float rest = value - std::floor(value / length) * length;
    return rest > 0 && rest < length ? rest : 0;  // a value slightly below 0 would be rounded up to the length
}
// Goes back and forth: 0, length, 0, length, ...
inline float PingPong(float value, float length) {
    value = Repeat(value, length * 2);
    return length - std::fabs(value - length);
}

// Moves toward `target` by at most `step`, never past it; a negative step moves away from it.
inline float MoveTowards(float value, float target, float step) {
    return std::fabs(target - value) <= step ? target : value + Sign(target - value) * step;
}

// Returns the shortest turn from one heading to another, -180 to 180.
inline float DeltaAngle(float from, float to) {
    float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}

// Moves like a spring without overshoot, which reaches `target` in about `smoothTime` seconds. The caller keeps
// `velocity` between the calls.
float SmoothDamp(float value, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime);

// Equal except for rounding: the allowed difference depends on the greater of both numbers.
inline bool NearlyEqual(float a, float b) {
    return std::fabs(b - a) <
           std::max(1e-6f * std::max(std::fabs(a), std::fabs(b)), std::numeric_limits<float>::denorm_min() * 8);
}

}  // namespace engine
