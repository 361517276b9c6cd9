// A value over time, drawn through keys with tangents.
//
//     AnimationCurve fade = AnimationCurve::EaseInOut(0, 1, 0.5f, 0);
//     alpha = fade.Evaluate(time);
#pragma once

#include "engine/Common.h"

namespace engine {

// What lies before the first and after the last key, and how clips go on. Stored by number.
enum class WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };
BOOST_DESCRIBE_ENUM(WrapMode, Default, Once, Loop, PingPong, ClampForever)

// Which weights of a key count; the others are a third.
enum class WeightedMode { None = 0, In = 1, Out = 2, Both = 3 };
BOOST_DESCRIBE_ENUM(WeightedMode, None, In, Out, Both)

struct Keyframe {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0;  // slopes; an infinite one holds the earlier key's value up to the later key
    float inWeight = 0, outWeight = 0;    // reach of the tangent, as a share of the way to the neighbour
    WeightedMode weightedMode = WeightedMode::None;
};
BOOST_DESCRIBE_STRUCT(Keyframe, (), (time, value, inTangent, outTangent, inWeight, outWeight, weightedMode))

struct AnimationCurve {
    std::vector<Keyframe> keys;  // by time
    WrapMode preWrapMode = WrapMode::ClampForever, postWrapMode = WrapMode::ClampForever;

    static AnimationCurve Constant(float startTime, float endTime, float value);
    static AnimationCurve Linear(float startTime, float startValue, float endTime, float endValue);
    static AnimationCurve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    // 0 without keys.
    float Evaluate(float time) const;
    // Puts the key at its place in time and tells its index; -1 when that time is taken.
    int AddKey(const Keyframe& key);
    float duration() const { return keys.empty() ? 0 : keys.back().time; }
};
BOOST_DESCRIBE_STRUCT(AnimationCurve, (), (keys, preWrapMode, postWrapMode))

// Brings `time` into [start, end] by the mode that applies on its side.
float WrapTime(float time, float start, float end, WrapMode before, WrapMode after);

}  // namespace engine
