// A value over time, drawn through keys with tangents.
//
//     AnimationCurve fade = AnimationCurve::EaseInOut(0, 1, 0.5f, 0);
//     alpha = fade.Evaluate(time);
#pragma once

#include "engine/Common.h"

namespace engine {

// How a curve or a clip goes on before its first and after its last key. Stored by number.
enum class WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };
BOOST_DESCRIBE_ENUM(WrapMode, Default, Once, Loop, PingPong, ClampForever)

// Which tangent weights of a key are used; the others count as a third.
enum class WeightedMode { None = 0, In = 1, Out = 2, Both = 3 };
BOOST_DESCRIBE_ENUM(WeightedMode, None, In, Out, Both)

struct Keyframe {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0;  // slopes; an infinite one holds the earlier key's value up to the later key
    float inWeight = 0, outWeight = 0;    // length of the tangent, as a share of the distance to the neighbouring key
    WeightedMode weightedMode = WeightedMode::None;
};
BOOST_DESCRIBE_STRUCT(Keyframe, (), (time, value, inTangent, outTangent, inWeight, outWeight, weightedMode))

struct AnimationCurve {
    std::vector<Keyframe> keys;  // sorted by time
    WrapMode preWrapMode = WrapMode::ClampForever, postWrapMode = WrapMode::ClampForever;

    static AnimationCurve Constant(float startTime, float endTime, float value);
    static AnimationCurve Linear(float startTime, float startValue, float endTime, float endValue);
    static AnimationCurve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    // Returns the curve's value at this time; 0 without keys.
    float Evaluate(float time) const;
    // Inserts the key in the order of time and returns its index, or -1 if there is a key at that time.
    int AddKey(const Keyframe& key);
    float duration() const { return keys.empty() ? 0 : keys.back().time; }
};
BOOST_DESCRIBE_STRUCT(AnimationCurve, (), (keys, preWrapMode, postWrapMode))

// Maps a time outside of [start, end] into that range: by `before` if it is earlier, by `after` if it is later.
float WrapTime(float time, float start, float end, WrapMode before, WrapMode after);

}  // namespace engine
