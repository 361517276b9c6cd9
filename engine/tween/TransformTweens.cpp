// Tweens of transforms: moves, rotations, scales, jumps, punches and shakes.
#include "engine/core/TransformClaim.h"
#include "engine/math/Random.h"
#include "engine/tween/TweenBody.h"

namespace engine {
namespace {

Vec4 Extend(const Vec3& v) {
    return {v.x, v.y, v.z, 0};
}

Vec3 Snap(const Vec3& v, bool snapping) {
    return snapping ? Vec3{std::round(v.x), std::round(v.y), std::round(v.z)} : v;
}

constexpr float noDistance = -1;

// Creates a tween that runs from 0 to 1. `begin` is called when it starts: it stores the start values in `Memory`, and
// returns the distance, which speed-based tweens need.
template <class Memory, class Begin, class Set>
Tween Course(Transform& transform, float duration, Begin begin, Set set) {
    Tween tween = Tweens::To(nullptr, nullptr, Vec4{1}, duration, &transform);
    TweenBody::Of(tween).course = [begin = std::move(begin), set = std::move(set), at = Ref(&transform),
                                   memory = Memory()](TweenBody* beginning, float progress) mutable {
        if (beginning) return begin(*at, memory, *beginning);
        set(*at, memory, progress);
        return 0.0f;
    };
    return tween;
}

Vec3 Place(const Transform& at, bool local) {
    return local ? at.localPosition() : at.position();
}
void SetPlace(Transform& at, const Vec3& place, bool local) {
    local ? at.SetLocalPosition(place) : at.SetPosition(place);
}

Vec3 Shown(Transform& transform, Tweens::Channel channel) {
    switch (channel) {
        case Tweens::Channel::LocalPosition:
            return transform.localPosition();
        case Tweens::Channel::LocalRotation:
            return transform.localEulerAngles();
        default:
            return ScaleClaim::Own(transform);
    }
}

// Returns the value that a tween starts from. For a scale, that is the unclaimed one: a mask, for instance, can claim
// another scale meanwhile, which stays visible until the claim ends. While a punch or shake turns or scales the object, it
// is the value around which that one swings.
Vec3 Read(Transform& transform, Tweens::Channel channel) {
    const Vec3 shown = Shown(transform, channel);
    if (channel == Tweens::Channel::LocalPosition) return shown;
    for (const TweenBody* other : TweenPool::Shared().SwingsNear(ObjectSlots::SlotOf(transform)))
        if (other->active && other->swings == int(channel) && other->swungTo == shown &&
            other->subject.get() == &transform)
            return other->swingsAbout;
    return shown;
}

void Write(Transform& transform, Tweens::Channel channel, const Vec3& value) {
    switch (channel) {
        case Tweens::Channel::LocalPosition:
            return transform.SetLocalPosition(value);
        case Tweens::Channel::LocalRotation:
            return transform.SetLocalEulerAngles(value);
        default:
            return transform.SetLocalScale(value);
    }
}

// Creates a tween that moves the value from one offset to the next, easing out at each. The last offset is zero, so the
// swing ends where it began. If other code moves or scales the object meanwhile, the swing continues around the new value.
// Layouts may put the object back to where the swing began; that doesn't count as a movement. An object that is hidden by
// a scale of 0 stays hidden.
template <class Offset>
Tween Swing(Transform& transform, Tweens::Channel channel, float duration, int vibrato, bool snapping, Offset offset) {
    constexpr float most = 1 << 16;  // nobody could see more swings
    const int count = int(std::min(std::max(2.0f, std::floor(float(vibrato) * duration)), most));
    return Course<TweenBody*>(
               transform, duration,
               [=](Transform& at, TweenBody*& swing, TweenBody& beginning) {
                   swing = &beginning;
                   swing->swingsAbout = swing->swungTo = Read(at, channel);
                   swing->swings = int(channel);
                   TweenPool::Shared().SwingsNear(swing->subject.slot()).push_back(swing);
                   return noDistance;
               },
               [=](Transform& at, TweenBody* swing, float progress) {
                   Vec3& rest = swing->swingsAbout;
                   const Vec3 now = Shown(at, channel);
                   if (channel == Tweens::Channel::LocalPosition && now != rest) rest += now - swing->swungTo;
                   if (channel == Tweens::Channel::LocalScale && now != swing->swungTo) rest = Read(at, channel);
                   if (channel == Tweens::Channel::LocalScale && rest == Vec3::zero) return;
                   const float place = Clamp01(progress) * float(count);
                   const int next = std::min(int(place), count - 1);
                   const Vec3 from = next == 0 ? Vec3::zero : offset(next - 1, count),
                              to = next == count - 1 ? Vec3::zero : offset(next, count);
                   const float share = Evaluate(Ease::OutQuad, std::min(place - float(next), 1.0f));
                   Write(at, channel, Snap(rest + LerpUnclamped(from, to, share), snapping));
                   swing->swungTo = Shown(at, channel);
               })
        .SetEase(Ease::Linear);
}

}  // namespace

Tween Tweens::Move(Transform& transform, const Vec3& end, float duration, bool snapping) {
    return To([at = Ref(&transform)] { return Extend(at->position()); },
              [at = Ref(&transform), snapping](const Vec4& v) { at->SetPosition(Snap(v.xyz(), snapping)); },
              Extend(end), duration, &transform);
}

Tween Tweens::MoveLocal(Transform& transform, const Vec3& end, float duration, bool snapping) {
    return To([at = Ref(&transform)] { return Extend(at->localPosition()); },
              [at = Ref(&transform), snapping](const Vec4& v) { at->SetLocalPosition(Snap(v.xyz(), snapping)); },
              Extend(end), duration, &transform);
}

// Tweens one component of a vector. Meanwhile, other code can change the other two.
static Tween AlongAxis(Transform& transform, Tweens::Channel channel, int axis, float end, float duration,
                       bool snapping) {
    return Tweens::To([=, at = Ref(&transform)] { return Vec4{Read(*at, channel)[axis]}; },
                      [=, at = Ref(&transform)](const Vec4& v) {
                          Vec3 all = Read(*at, channel);
                          all[axis] = snapping ? std::round(v.x) : v.x;
                          Write(*at, channel, all);
                      },
                      Vec4{end}, duration, &transform);
}

Tween Tweens::MoveLocalAxis(Transform& transform, int axis, float end, float duration, bool snapping) {
    return AlongAxis(transform, Channel::LocalPosition, axis, end, duration, snapping);
}

Tween Tweens::Scale(Transform& transform, const Vec3& end, float duration) {
    return To([at = Ref(&transform)] { return Extend(Read(*at, Channel::LocalScale)); },
              [at = Ref(&transform)](const Vec4& v) { at->SetLocalScale(v.xyz()); }, Extend(end), duration, &transform);
}

Tween Tweens::ScaleAxis(Transform& transform, int axis, float end, float duration) {
    return AlongAxis(transform, Channel::LocalScale, axis, end, duration, false);
}

static Vec4 ShortWay(const Vec4& start, const Vec4& end) {
    return start + Vec4{DeltaAngle(start.x, end.x), DeltaAngle(start.y, end.y), DeltaAngle(start.z, end.z), 0};
}

Tween Tweens::RotateBy(Transform& transform, const Vec3& end, float duration, RotateMode mode, bool local) {
    auto read = [local](Transform& at) { return local ? at.localRotation() : at.rotation(); };
    auto write = [local](Transform& at, const Quat& rotation) {
        local ? at.SetLocalRotation(rotation) : at.SetRotation(rotation);
    };
    if (mode == RotateMode::WorldAxisAdd || mode == RotateMode::LocalAxisAdd)
        return Course<Quat>(
            transform, duration,
            [=](Transform& at, Quat& start, TweenBody&) {
                start = read(at);
                return end.length();
            },
            [=](Transform& at, const Quat& start, float progress) {
                Quat turn = Quat::Euler(end * progress);
                write(at, mode == RotateMode::WorldAxisAdd ? turn * start : start * turn);
            });
    Tween tween = To([=, at = Ref(&transform)] { return Extend(read(*at).euler()); },
                     [=, at = Ref(&transform)](const Vec4& v) { write(*at, Quat::Euler(v.xyz())); }, Extend(end),
                     duration, &transform);
    if (mode == RotateMode::Fast) tween.body()->fit = ShortWay;
    return tween;
}

Tween Tweens::Rotate(Transform& transform, const Vec3& end, float duration, RotateMode mode) {
    return RotateBy(transform, end, duration, mode, false);
}

Tween Tweens::RotateLocal(Transform& transform, const Vec3& end, float duration, RotateMode mode) {
    return RotateBy(transform, end, duration, mode, true);
}

Tween Tweens::LookAt(Transform& transform, const Vec3& point, float duration, AxisConstraint axis, const Vec3& up) {
    using Ends = std::pair<Quat, Quat>;
    return Course<Ends>(
        transform, duration,
        [=](Transform& at, Ends& ends, TweenBody&) {
            Vec3 direction = point - at.position();
            // The object turns about one axis, so only the directions at right angles to that axis count.
            if (axis == AxisConstraint::X) direction.x = 0;
            if (axis == AxisConstraint::Y) direction.y = 0;
            if (axis == AxisConstraint::Z) direction.z = 0;
            const bool anywhere = direction.normalized() != Vec3::zero;
            ends = {at.rotation(), anywhere ? Quat::LookRotation(direction, up) : at.rotation()};
            return Angle(ends.first, ends.second);
        },
        [](Transform& at, const Ends& ends, float progress) {
            at.SetRotation(SlerpUnclamped(ends.first, ends.second, progress));
        });
}

// Creates a tween that adds only the change since its last step, so that it can run together with others.
template <class Add>
static Tween Blend(Transform& transform, const Vec3& by, float duration, bool snapping, Add add) {
    return Course<Vec3>(
        transform, duration,
        [=](Transform&, Vec3& last, TweenBody&) {
            last = Vec3::zero;
            return by.length();
        },
        [=](Transform& at, Vec3& last, float progress) mutable {
            const Vec3 now = Snap(by * progress, snapping);
            add(at, last, now);
            last = now;
        });
}

namespace {

// Converts moves in the world into the space of a parent, whose matrix is read again only when it has moved.
class WaysBelow {
public:
    Vec3 Find(const Transform* parent, const Vec3& way) {
        if (!parent) return way;
        if (parent->instanceId() != parent_ || parent->version() != version_) {
            const Matrix4 fromWorld = parent->worldToLocal();
            x_ = fromWorld.Vector(Vec3::right);
            y_ = fromWorld.Vector(Vec3::up);
            z_ = fromWorld.Vector(Vec3::forward);
            parent_ = parent->instanceId();
            version_ = parent->version();
        }
        return x_ * way.x + y_ * way.y + z_ * way.z;
    }

private:
    Vec3 x_, y_, z_;
    int parent_ = 0;
    uint32_t version_ = 0;
};

}  // namespace

Tween Tweens::BlendMove(Transform& transform, const Vec3& by, float duration, bool local, bool snapping) {
    return Blend(transform, by, duration, snapping,
                 [local, below = WaysBelow()](Transform& at, const Vec3& last, const Vec3& now) mutable {
                     const Vec3 way = now - last;
                     at.SetLocalPosition(at.localPosition() + (local ? way : below.Find(at.parent(), way)));
                 });
}

Tween Tweens::BlendRotate(Transform& transform, const Vec3& by, float duration, bool local) {
    return Blend(transform, by, duration, false, [local](Transform& at, const Vec3& last, const Vec3& now) {
        if (local)
            at.SetLocalRotation(at.localRotation() * Quat::Euler(last).inverse() * Quat::Euler(now));
        else
            at.SetRotation(Quat::Euler(now) * Quat::Euler(last).inverse() * at.rotation());
    });
}

Tween Tweens::BlendScale(Transform& transform, const Vec3& by, float duration) {
    return Blend(transform, by, duration, false, [](Transform& at, const Vec3& last, const Vec3& now) {
        at.SetLocalScale(Read(at, Channel::LocalScale) + (now - last));
    });
}

Tween Tweens::Jump(Transform& transform, const Vec3& end, float power, int hops, float duration, bool local,
                   bool snapping) {
    struct Flight {
        Vec3 start, end;
        // the last position that was set, and how far other code has moved the object since the start
        Vec3 written, others;
    };
    hops = std::max(hops, 1);
    return Course<Flight>(
               transform, duration,
               [=](Transform& at, Flight& flight, TweenBody& body) {
                   const Vec3 start = Place(at, local);
                   flight = {start, body.relative ? start + end : end, start, Vec3::zero};
                   return Distance(flight.start, flight.end);
               },
               [=](Transform& at, Flight& flight, float progress) {
                   const float hop = Repeat(progress * float(hops), 1);
                   const Vec3 place =
                       LerpUnclamped(flight.start, flight.end, progress) + Vec3::up * (power * 4 * hop * (1 - hop));
                   flight.others += Place(at, local) - flight.written;
                   SetPlace(at, Snap(place, snapping) + flight.others, local);
                   flight.written = Place(at, local);
               })
        .SetEase(Ease::Linear);
}

Tween Tweens::MoveAlong(Transform& transform, std::vector<Vec3> points, float duration, PathType type, bool local) {
    return Course<const TweenPath*>(
        transform, duration,
        [type, local, points = std::move(points)](Transform& at, const TweenPath*& way, TweenBody& body) {
            const Vec3 start = Place(at, local);
            std::vector<Vec3>& all = TweenPool::Shared().points;
            all.assign(1, start);
            for (const Vec3& point : points) all.push_back(body.relative ? start + point : point);
            if (all.size() > 1 && all[1] == start) all.erase(all.begin());
            body.way = TweenPool::Shared().SpareWay();
            body.way->Lay(type, all);
            way = body.way.get();
            return way->length();
        },
        [local](Transform& at, const TweenPath* way, float progress) { SetPlace(at, way->PointAt(progress), local); });
}

Tween Tweens::Punch(Transform& transform, Channel channel, const Vec3& by, float duration, int vibrato,
                    float elasticity, bool snapping) {
    return Swing(transform, channel, duration, vibrato, snapping, [=](int i, int count) {
        const float fading = 1 - float(i) / float(count);
        return by * (i % 2 == 0 ? fading : -fading * Clamp01(elasticity));
    });
}

Tween Tweens::Shake(Transform& transform, Channel channel, const Vec3& strength, float duration, int vibrato,
                    float randomness, bool fadeOut, bool snapping) {
    const uint64_t seed = Random::Shared().Next();
    return Swing(transform, channel, duration, vibrato, snapping, [=](int i, int count) {
        // Each swing goes to the opposite side, off by up to `randomness` degrees. It is computed anew from the seed
        // each time, so that the tween can run backward without storing anything.
        Random random(seed);
        float angle = random.Range(0.0f, 360.0f), tilt = random.Range(-randomness, randomness);
        for (int before = 0; before < i; ++before) {
            angle += 180 + random.Range(-randomness, randomness);
            tilt = random.Range(-randomness, randomness);
        }
        const Vec3 direction =
            Quat::AngleAxis(tilt, Vec3::up) * Vec3{std::cos(angle * kDegToRad), std::sin(angle * kDegToRad), 0};
        return direction * strength * (fadeOut ? 1 - float(i) / float(count) : 1);
    });
}

}  // namespace engine
