// What tweens do to transforms: moves, turns, scales, jumps, punches and shakes.
#include "engine/core/Transform.h"
#include "engine/math/Random.h"
#include "engine/tween/TweenBody.h"

namespace engine {
namespace {

Vec4 Extend(const Vec3& v) { return {v.x, v.y, v.z, 0}; }

Vec3 Snap(const Vec3& v, bool snapping) { return snapping ? Vec3{std::round(v.x), std::round(v.y), std::round(v.z)} : v; }

// Progress 0 to 1, with something remembered from the beginning.
template <class Memory, class Begin, class Set>
Tween Course(Transform& transform, float duration, Begin begin, Set set) {
    auto memory = std::make_shared<Memory>();
    return Tweens::To(
        [memory, begin, &transform] {
            *memory = begin(transform);
            return Vec4{};
        },
        [memory, set, &transform](const Vec4& progress) { set(transform, *memory, progress.x); }, Vec4{1}, duration, &transform);
}

Vec3 Read(const Transform& transform, Tweens::Channel channel) {
    switch (channel) {
        case Tweens::Channel::LocalPosition: return transform.localPosition();
        case Tweens::Channel::LocalRotation: return transform.localEulerAngles();
        default: return transform.localScale();
    }
}

void Write(Transform& transform, Tweens::Channel channel, const Vec3& value) {
    switch (channel) {
        case Tweens::Channel::LocalPosition: return transform.SetLocalPosition(value);
        case Tweens::Channel::LocalRotation: return transform.SetLocalEulerAngles(value);
        default: return transform.SetLocalScale(value);
    }
}

// Goes through a list of offsets, each reached softly; the last is none, so it ends where it began.
struct Swing {
    Vec3 start;
    std::vector<Vec3> offsets;

    Vec3 At(float progress) const {
        float place = Clamp01(progress) * float(offsets.size());
        size_t next = std::min(size_t(place), offsets.size() - 1);
        Vec3 last = next == 0 ? Vec3::zero : offsets[next - 1];
        return start + LerpUnclamped(last, offsets[next], Evaluate(Ease::OutQuad, std::min(place - float(next), 1.0f)));
    }
};

size_t SwingCount(int vibrato, float duration) { return size_t(std::max(2.0f, std::floor(float(vibrato) * duration))); }

Tween SwingTween(Transform& transform, Tweens::Channel channel, float duration, bool snapping, std::function<std::vector<Vec3>()> offsets) {
    return Course<Swing>(
               transform, duration, [=](Transform& at) { return Swing{Read(at, channel), offsets()}; },
               [=](Transform& at, const Swing& swing, float progress) { Write(at, channel, Snap(swing.At(progress), snapping)); })
        .SetEase(Ease::Linear);
}

}  // namespace

Tween Tweens::Move(Transform& transform, const Vec3& end, float duration, bool snapping) {
    return To([&] { return Extend(transform.position()); }, [&transform, snapping](const Vec4& v) { transform.SetPosition(Snap(v.xyz(), snapping)); },
              Extend(end), duration, &transform);
}

Tween Tweens::MoveLocal(Transform& transform, const Vec3& end, float duration, bool snapping) {
    return To([&] { return Extend(transform.localPosition()); },
              [&transform, snapping](const Vec4& v) { transform.SetLocalPosition(Snap(v.xyz(), snapping)); }, Extend(end), duration, &transform);
}

Tween Tweens::MoveLocalAxis(Transform& transform, int axis, float end, float duration) {
    return To([&transform, axis] { return Vec4{transform.localPosition()[axis]}; },
              [&transform, axis](const Vec4& v) {
                  Vec3 place = transform.localPosition();
                  place[axis] = v.x;
                  transform.SetLocalPosition(place);
              },
              Vec4{end}, duration, &transform);
}

Tween Tweens::Scale(Transform& transform, const Vec3& end, float duration) {
    return To([&] { return Extend(transform.localScale()); }, [&](const Vec4& v) { transform.SetLocalScale(v.xyz()); }, Extend(end), duration,
              &transform);
}

static Vec4 ShortWay(const Vec4& start, const Vec4& end) {
    return start + Vec4{DeltaAngle(start.x, end.x), DeltaAngle(start.y, end.y), DeltaAngle(start.z, end.z), 0};
}

Tween Tweens::RotateBy(Transform& transform, const Vec3& end, float duration, RotateMode mode, bool local) {
    auto read = [local](Transform& at) { return local ? at.localRotation() : at.rotation(); };
    auto write = [local](Transform& at, const Quat& rotation) { local ? at.SetLocalRotation(rotation) : at.SetRotation(rotation); };
    if (mode == RotateMode::WorldAxisAdd || mode == RotateMode::LocalAxisAdd)
        return Course<Quat>(transform, duration, read, [=](Transform& at, const Quat& start, float progress) {
            Quat turn = Quat::Euler(end * progress);
            write(at, mode == RotateMode::WorldAxisAdd ? turn * start : start * turn);
        });
    Tween tween = To([=, &transform] { return Extend(read(transform).euler()); },
                     [=, &transform](const Vec4& v) { write(transform, Quat::Euler(v.xyz())); }, Extend(end), duration, &transform);
    if (mode == RotateMode::Fast) tween.body()->fit = ShortWay;
    return tween;
}

Tween Tweens::Rotate(Transform& transform, const Vec3& end, float duration, RotateMode mode) {
    return RotateBy(transform, end, duration, mode, false);
}

Tween Tweens::RotateLocal(Transform& transform, const Vec3& end, float duration, RotateMode mode) {
    return RotateBy(transform, end, duration, mode, true);
}

Tween Tweens::LookAt(Transform& transform, const Vec3& point, float duration, const Vec3& axes) {
    return Course<std::pair<Quat, Quat>>(
        transform, duration,
        [=](Transform& at) {
            Vec3 now = at.eulerAngles(), wanted = Quat::LookRotation(point - at.position()).euler();
            return std::pair(at.rotation(), Quat::Euler(wanted * axes + now * (Vec3::one - axes)));
        },
        [](Transform& at, const std::pair<Quat, Quat>& ends, float progress) { at.SetRotation(SlerpUnclamped(ends.first, ends.second, progress)); });
}

// Blendable kinds write only what they added since their last step.
template <class Add>
static Tween Blend(Transform& transform, const Vec3& by, float duration, Add add) {
    auto last = std::make_shared<Vec3>();
    return Tweens::To(
        [last] {
            *last = Vec3::zero;
            return Vec4{};
        },
        [=, &transform](const Vec4& v) {
            add(transform, v.xyz() - *last);
            *last = v.xyz();
        },
        Extend(by), duration, &transform);
}

Tween Tweens::BlendMove(Transform& transform, const Vec3& by, float duration, bool local) {
    return Blend(transform, by, duration, [local](Transform& at, const Vec3& step) {
        local ? at.SetLocalPosition(at.localPosition() + step) : at.SetPosition(at.position() + step);
    });
}

Tween Tweens::BlendRotate(Transform& transform, const Vec3& by, float duration, bool local) {
    return Blend(transform, by, duration, [local](Transform& at, const Vec3& step) {
        at.Rotate(step, local ? Placement::Local : Placement::World);
    });
}

Tween Tweens::BlendScale(Transform& transform, const Vec3& by, float duration) {
    return Blend(transform, by, duration, [](Transform& at, const Vec3& step) { at.SetLocalScale(at.localScale() + step); });
}

Tween Tweens::Jump(Transform& transform, const Vec3& end, float power, int hops, float duration, bool local) {
    hops = std::max(hops, 1);
    return Course<Vec3>(
               transform, duration, [local](Transform& at) { return local ? at.localPosition() : at.position(); },
               [=](Transform& at, const Vec3& start, float progress) {
                   float hop = progress >= 1 ? 0 : Repeat(progress * float(hops), 1);
                   Vec3 place = LerpUnclamped(start, end, progress) + Vec3::up * (power * 4 * hop * (1 - hop));
                   local ? at.SetLocalPosition(place) : at.SetPosition(place);
               })
        .SetEase(Ease::Linear);
}

Tween Tweens::Punch(Transform& transform, Channel channel, const Vec3& by, float duration, int vibrato, float elasticity, bool snapping) {
    return SwingTween(transform, channel, duration, snapping, [=] {
        size_t count = SwingCount(vibrato, duration);
        std::vector<Vec3> offsets(count);
        for (size_t i = 0; i + 1 < count; ++i) {
            float fading = 1 - float(i) / float(count);
            offsets[i] = i % 2 == 0 ? by * fading : -by * (fading * Clamp01(elasticity));
        }
        return offsets;
    });
}

Tween Tweens::Shake(Transform& transform, Channel channel, const Vec3& strength, float duration, int vibrato, float randomness, bool fadeOut,
                    bool snapping) {
    return SwingTween(transform, channel, duration, snapping, [=] {
        size_t count = SwingCount(vibrato, duration);
        std::vector<Vec3> offsets(count);
        float angle = Random::Shared().Range(0.0f, 360.0f);
        for (size_t i = 0; i + 1 < count; ++i) {
            // Each swing goes to the other side, off by up to `randomness` degrees.
            if (i > 0) angle += 180 + Random::Shared().Range(-randomness, randomness);
            Vec3 direction = Quat::AngleAxis(Random::Shared().Range(-randomness, randomness), Vec3::up) *
                             Vec3{std::cos(angle * kDegToRad), std::sin(angle * kDegToRad), 0};
            offsets[i] = direction * strength * (fadeOut ? 1 - float(i) / float(count) : 1);
        }
        return offsets;
    });
}

}  // namespace engine
