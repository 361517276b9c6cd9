#include "engine/math/Curve.h"

#include "engine/math/Bezier.h"
#include "engine/math/Scalar.h"

namespace engine {
namespace {

constexpr float kThird = 1 / 3.0f;

bool Weighted(const Keyframe& key, WeightedMode side) {
    return static_cast<int>(key.weightedMode) & static_cast<int>(side);
}

// Finds the t for which the Bezier curve from 0 to 1 with the inner values a and b reaches x. The curve only rises, so
// halving the range always finds it.
float SolveBezier(float x, float a, float b) {
    float low = 0, high = 1, t = x;
    for (int i = 0; i < 32; ++i) {
        float error = Bezier(0.0f, a, b, 1.0f, t) - x;
        if (std::fabs(error) < 1e-6f) break;
        (error < 0 ? low : high) = t;
        float slope = 3 * ((1 - t) * (1 - t) * a + 2 * (1 - t) * t * (b - a) + t * t * (1 - b));
        t = slope > 1e-6f ? t - error / slope : low;
        if (t <= low || t >= high) t = (low + high) / 2;
    }
    return t;
}

float Between(const Keyframe& a, const Keyframe& b, float time) {
    if (!std::isfinite(a.outTangent) || !std::isfinite(b.inTangent)) return a.value;
    float span = b.time - a.time, t = (time - a.time) / span;
    bool out = Weighted(a, WeightedMode::Out), in = Weighted(b, WeightedMode::In);
    float outWeight = out ? Clamp01(a.outWeight) : kThird, inWeight = in ? Clamp01(b.inWeight) : kThird;
    if (out || in) t = SolveBezier(t, outWeight, 1 - inWeight);
    return Bezier(a.value, a.value + a.outTangent * outWeight * span, b.value - b.inTangent * inWeight * span, b.value,
                  t);
}

}  // namespace

float WrapTime(float time, float start, float end, WrapMode before, WrapMode after) {
    if (time >= start && time <= end) return time;
    float length = end - start;
    WrapMode mode = time < start ? before : after;
    if (length > 0 && mode == WrapMode::Loop) return start + Repeat(time - start, length);
    if (length > 0 && mode == WrapMode::PingPong) return start + PingPong(time - start, length);
    return Clamp(time, start, end);
}

float AnimationCurve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    time = WrapTime(time, keys.front().time, keys.back().time, preWrapMode, postWrapMode);
    auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Keyframe& k) { return t < k.time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    return Between(next[-1], *next, time);
}

int AnimationCurve::AddKey(const Keyframe& key) {
    auto at = std::lower_bound(keys.begin(), keys.end(), key.time,
                               [](const Keyframe& k, float time) { return k.time < time; });
    if (at != keys.end() && at->time == key.time) return -1;
    return static_cast<int>(keys.insert(at, key) - keys.begin());
}

AnimationCurve AnimationCurve::Constant(float startTime, float endTime, float value) {
    return Linear(startTime, value, endTime, value);
}

AnimationCurve AnimationCurve::Linear(float startTime, float startValue, float endTime, float endValue) {
    if (startTime == endTime) return {{{startTime, startValue}}};
    if (startTime > endTime) return Linear(endTime, endValue, startTime, startValue);
    float slope = (endValue - startValue) / (endTime - startTime);
    return {{{startTime, startValue, 0, slope}, {endTime, endValue, slope, 0}}};
}

AnimationCurve AnimationCurve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    if (startTime == endTime) return {{{startTime, startValue}}};
    if (startTime > endTime) return EaseInOut(endTime, endValue, startTime, startValue);
    return {{{startTime, startValue}, {endTime, endValue}}};
}

}  // namespace engine
