/*
 * Builds a running tween from its data. `Apply` chooses between a sequence and a single tween,
 * then adds the settings common to both. `MakeSequence` calls `Apply` again for its members, so
 * sequences can nest. `MakeMove` reads `tweenFloats` by position, with a layout that depends on
 * the type. An empty tween travels back up as the sign that there is nothing to play.
 */
#include "client/files/DOTweenConfig.h"

#include "engine/core/Log.h"
#include "engine/core/Transform.h"
#include "engine/math/Numbers.h"

namespace client {
namespace {

// The number of floats that each tween type takes; 0 for types that animate nothing.
constexpr size_t floatCounts[] = {0, 4, 5, 6, 4, 4, 6, 5, 5, 5, 6, 5};

}  // namespace

Tween DOTweenConfig::Apply(Component& component) const {
    Tween tween;
    // Tested before the cast, because a sequence needs no Transform itself; its members make that
    // check on their own.
    if (tweenType == int(enumTweenType::Sequence))
        tween = MakeSequence(component);
    else if (auto* transform = dynamic_cast<Transform*>(&component))
        tween = MakeMove(*transform);
    if (!tween) return tween;
    if (tweenDelay > 0) tween.SetDelay(tweenDelay);
    return tweenFrom ? tween.From(tweenIsRelative) : tween.SetRelative(tweenIsRelative);
}

Tween DOTweenConfig::MakeSequence(Component& component) const {
    if (tweenSequence.empty()) return {};
    Tween sequence = Tweens::NewSequence();
    for (const DOTweenConfig& member : tweenSequence) {
        Tween tween = member.Apply(component);
        // A member that yields nothing is left out, and the others still play.
        if (!tween) continue;
        // For example, -100 appends, -1 joins, 0 inserts at the very start and 1.5 inserts at 1.5
        // seconds.
        if (member.tweenPosition <= -100)
            sequence.Append(tween);
        else if (member.tweenPosition < 0)
            sequence.Join(tween);
        else
            sequence.Insert(member.tweenPosition, tween);
    }
    return sequence;
}

Tween DOTweenConfig::MakeMove(Transform& transform) const {
    using Channel = Tweens::Channel;
    // The range check must come before the lookup: type 6 needs 6 numbers, while 12 lies behind
    // the table's end and counts as 0. Non-zero counts are at least 4, so `f[0]` to `f[2]` exist
    // below.
    size_t needed = tweenType > 0 && tweenType < int(std::size(floatCounts)) ? floatCounts[tweenType] : 0;
    if (needed == 0) return {};
    if (tweenFloats.size() < needed) {
        LogError("tween \"{}\" has {} of {} numbers", tweenID, tweenFloats.size(), needed);
        return {};
    }
    const std::vector<float>& f = tweenFloats;
    Vec3 v(f[0], f[1], f[2]);
    // Punches and shakes don't pass through here, so `tweenEase` has no effect on them.
    auto eased = [&](Tween tween) { return tween.SetEase(static_cast<Ease>(tweenEase)); };
    auto punch = [&](Channel channel) {
        return Tweens::Punch(transform, channel, v, f[3], int(f[4]), float(int(f[5])));
    };
    // Shakes have a layout of their own: the duration comes first, and `f[1]` is the strength for
    // all three axes, so 3 becomes (3, 3, 3).
    auto shake = [&](Channel channel, bool fadeOut, bool snapping) {
        return Tweens::Shake(transform, channel, Vec3::one * f[1], f[0], ToInt(f[2]), f[3], fadeOut, snapping);
    };
    auto mode = [&] { return static_cast<RotateMode>(int(std::floor(f[4]))); };
    switch (static_cast<enumTweenType>(tweenType)) {
        case enumTweenType::Scale:
            return eased(Tweens::Scale(transform, v, f[3]));
        case enumTweenType::ShakeScale:
            return shake(Channel::LocalScale, int(f[4]) == 0, false);
        case enumTweenType::PunchScale:
            return punch(Channel::LocalScale);
        case enumTweenType::LocalMove:
            return eased(Tweens::MoveLocal(transform, v, f[3]));
        case enumTweenType::Move:
            return eased(Tweens::Move(transform, v, f[3]));
        case enumTweenType::PunchPosition:
            return punch(Channel::LocalPosition);
        case enumTweenType::ShakePosition:
            // For positions the fifth number controls snapping, not fading; a value such as 0.4 is
            // cut to 0 and turns it on.
            return shake(Channel::LocalPosition, true, int(f[4]) == 0);
        case enumTweenType::LocalRotation:
            return eased(Tweens::RotateLocal(transform, v, f[3], mode()));
        case enumTweenType::Rotation:
            return eased(Tweens::Rotate(transform, v, f[3], mode()));
        case enumTweenType::PunchRotation:
            return punch(Channel::LocalRotation);
        case enumTweenType::ShakeRotation:
            return shake(Channel::LocalRotation, int(f[4]) == 0, false);
        default:
            return {};
    }
}

}  // namespace client
