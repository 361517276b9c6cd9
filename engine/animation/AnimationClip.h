// What moves in a second of walking: bones, fields of components, and the calls made on the way.
//
// A plain data asset: the packer makes it from glTF, or somebody writes it by hand.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Variant.h"
#include "engine/math/Curve.h"
#include "engine/math/Quat.h"

namespace engine {

// Values at times, blended in between. No keys: the channel isn't moved.
template <class T>
struct Track {
    std::vector<float> times;
    std::vector<T> values;

    bool empty() const { return times.empty() || times.size() != values.size(); }
    T Sample(float time) const {
        if (!(time > times.front())) return values.front();
        if (time >= times.back()) return values.back();
        // Keys mostly lie at even distances: the search begins where the next one would be then.
        const float share = (time - times.front()) / (times.back() - times.front());
        size_t next = std::min(size_t(share * float(times.size() - 1)) + 1, times.size() - 1);
        while (times[next] <= time) ++next;
        while (times[next - 1] > time) --next;
        return Lerp(values[next - 1], values[next], (time - times[next - 1]) / (times[next] - times[next - 1]));
    }
};
using VectorTrack = Track<Vec3>;
using RotationTrack = Track<Quat>;
BOOST_DESCRIBE_STRUCT(VectorTrack, (), (times, values))
BOOST_DESCRIBE_STRUCT(RotationTrack, (), (times, values))

struct BoneMotion {
    std::string path;  // from the animator's object: "hips/spine/head"
    VectorTrack position;
    RotationTrack rotation;
    VectorTrack scale;
};
BOOST_DESCRIBE_STRUCT(BoneMotion, (), (path, position, rotation, scale))

struct FieldMotion {
    std::string path;
    std::string component;  // a registered type; "Animator" writes its parameters, "" switches the object itself
    std::string field;      // "range", "color.r", "active"
    AnimationCurve curve;
};
BOOST_DESCRIBE_STRUCT(FieldMotion, (), (path, component, field, curve))

struct AnimationEvent {
    float time = 0;
    std::string function;
    Variant argument;     // none, a number or a text
    Strong<Asset> asset;  // or a data asset
};
BOOST_DESCRIBE_STRUCT(AnimationEvent, (), (time, function, argument, asset))

class AnimationClip : public Asset {
public:
    float length = 0;
    bool loop = false;
    std::vector<BoneMotion> bones;
    std::vector<FieldMotion> fields;
    std::vector<AnimationEvent> events;  // by time

    BOOST_DESCRIBE_CLASS(AnimationClip, (Asset), (length, loop, bones, fields, events), (), ())
};

}  // namespace engine
