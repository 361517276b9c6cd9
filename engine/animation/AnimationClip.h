// An animation, such as a second of walking: the motion of bones, values of component fields, and events on the way.
//
// A plain data asset: the packer creates it from glTF, or it is written by hand.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Variant.h"
#include "engine/math/Curve.h"
#include "engine/math/Quat.h"

namespace engine {

// The two keys between which a time lies, and how far it is on the way from one to the other.
struct KeyPlace {
    size_t from = 0, to = 0;
    float share = 0;
};

inline KeyPlace FindKeys(const std::vector<float>& times, float time) {
    if (!(time > times.front())) return {};
    if (time >= times.back()) return {times.size() - 1, times.size() - 1, 0};
    // The keys are mostly evenly spaced, so the search begins at the key that would follow `time` in that case.
    const float share = (time - times.front()) / (times.back() - times.front());
    size_t next = std::min(size_t(share * float(times.size() - 1)) + 1, times.size() - 1);
    while (times[next] <= time) ++next;
    while (times[next - 1] > time) --next;
    return {next - 1, next, (time - times[next - 1]) / (times[next] - times[next - 1])};
}

// Values at certain times, blended in between. Without keys, the channel isn't animated.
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
    std::string path;  // path from the animator's object: "hips/spine/head"
    VectorTrack position;
    RotationTrack rotation;
    VectorTrack scale;

    // Returns the times of a channel's keys, or null if the clip doesn't animate it. Channels: 0 position, 1 rotation,
    // 2 scale.
    const std::vector<float>* Times(int channel) const {
        const std::array all{position.empty() ? nullptr : &position.times, rotation.empty() ? nullptr : &rotation.times,
                             scale.empty() ? nullptr : &scale.times};
        return all[size_t(channel)];
    }
};
BOOST_DESCRIBE_STRUCT(BoneMotion, (), (path, position, rotation, scale))

struct FieldMotion {
    std::string path;
    // class name of the component; "Animator" sets the animator's parameters, "" activates or deactivates the object
    std::string component;
    std::string field;  // such as "range" or "color.r"; "active" if `component` is empty
    AnimationCurve curve;
};
BOOST_DESCRIBE_STRUCT(FieldMotion, (), (path, component, field, curve))

struct AnimationEvent {
    float time = 0;
    std::string function;
    Variant argument;     // passed to the function: nil, a number or a text
    Strong<Asset> asset;  // passed instead of `argument` if it is set
};
BOOST_DESCRIBE_STRUCT(AnimationEvent, (), (time, function, argument, asset))

// Groups the channels whose keys have the same times, so that the keys are searched once a frame for each group, and
// not for each channel.
struct KeyRhythms {
    std::vector<std::pair<int, int>> all;  // for each group, a bone and channel whose keys have the group's times
    // for each bone, the groups of its position, rotation and scale, as indices in `all`; -1: no keys
    std::vector<std::array<int, 3>> ofChannel;
};

class AnimationClip : public Asset {
public:
    float length = 0;
    bool loop = false;
    std::vector<AnimationEvent> events;  // sorted by time

    const std::vector<BoneMotion>& bones() const { return bones_; }
    const std::vector<FieldMotion>& fields() const { return fields_; }
    // Return the list so that the caller can change it. Call the function again for each later change instead of
    // keeping the reference: only the call makes animators read the clip again.
    std::vector<BoneMotion>& ChangeBones() { return Change(bones_); }
    std::vector<FieldMotion>& ChangeFields() { return Change(fields_); }

    // Converts a playback position to seconds within the clip. The position is counted in clip lengths: 2.5 is the
    // middle of the third loop. Stays precise for days.
    float Moment(double time) const {
        return float(loop ? time - std::floor(time) : std::clamp(time, 0.0, 1.0)) * length;
    }
    const KeyRhythms& rhythms();              // the groups of channels with equal key times; computed at first use
    int version() const { return version_; }  // increases with each change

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
