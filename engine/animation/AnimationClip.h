// What moves in a second of walking: bones, fields of components, and the calls made on the way.
//
// A plain data asset: the packer makes it from glTF, or somebody writes it by hand.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Variant.h"
#include "engine/math/Curve.h"
#include "engine/math/Quat.h"

namespace engine {

// Between which keys a time lies, and how far on the way.
struct KeyPlace {
    size_t from = 0, to = 0;
    float share = 0;
};

inline KeyPlace FindKeys(const std::vector<float>& times, float time) {
    if (!(time > times.front())) return {};
    if (time >= times.back()) return {times.size() - 1, times.size() - 1, 0};
    // Keys mostly lie at even distances: the search begins where the next one would be then.
    const float share = (time - times.front()) / (times.back() - times.front());
    size_t next = std::min(size_t(share * float(times.size() - 1)) + 1, times.size() - 1);
    while (times[next] <= time) ++next;
    while (times[next - 1] > time) --next;
    return {next - 1, next, (time - times[next - 1]) / (times[next] - times[next - 1])};
}

// Values at times, blended in between. No keys: the channel isn't moved.
template <class T>
struct Track {
    std::vector<float> times;
    std::vector<T> values;

    bool empty() const { return times.empty() || times.size() != values.size(); }
    T Sample(float time) const {
        const KeyPlace place = FindKeys(times, time);
        return place.from == place.to ? values[place.to] : Lerp(values[place.from], values[place.to], place.share);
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

    // Position, rotation, scale. None: it isn't moved.
    const std::vector<float>* Times(int channel) const {
        const std::array all{position.empty() ? nullptr : &position.times, rotation.empty() ? nullptr : &rotation.times,
                             scale.empty() ? nullptr : &scale.times};
        return all[size_t(channel)];
    }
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

// Which channels have their keys at the same times: these are searched once a frame, not once for every channel.
struct KeyRhythms {
    std::vector<std::pair<int, int>> all;       // by a bone and channel that has each
    std::vector<std::array<int, 3>> ofChannel;  // by bone; -1: it has no keys
};

class AnimationClip : public Asset {
public:
    float length = 0;
    bool loop = false;
    std::vector<AnimationEvent> events;  // by time

    const std::vector<BoneMotion>& bones() const { return bones_; }
    const std::vector<FieldMotion>& fields() const { return fields_; }
    // To write into at once: whoever plays the clip reads it anew.
    std::vector<BoneMotion>& ChangeBones() { return Change(bones_); }
    std::vector<FieldMotion>& ChangeFields() { return Change(fields_); }

    // Seconds into it, for a time in lengths that runs on past 1: also after days.
    float Moment(double time) const {
        return float(loop ? time - std::floor(time) : std::clamp(time, 0.0, 1.0)) * length;
    }
    const KeyRhythms& rhythms();              // worked out at first use
    int version() const { return version_; }  // grows with each change

    BOOST_DESCRIBE_CLASS(AnimationClip, (Asset), (length, loop, events), (), (bones_, fields_))

private:
    template <class Keys>
    Keys& Change(Keys& keys) {
        rhythms_.reset();
        ++version_;
        return keys;
    }
    std::vector<BoneMotion> bones_;
    std::vector<FieldMotion> fields_;
    std::optional<KeyRhythms> rhythms_;
    int version_ = 0;
};

}  // namespace engine
