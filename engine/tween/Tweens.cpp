// Creates, advances and controls all tweens.
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/tween/TweenBody.h"
#include "engine/tween/TweensBelow.h"

namespace engine {

void Tweens::Install(World& world) {
    Clear();
    world.OnPhase(Phase::Tweens, "tweens", [] { Advance(Time::delta(), Time::unscaledDelta()); });
}

void Tweens::Advance(float delta, float unscaledDelta) {
    std::vector<Tween>& running = TweenPool::Shared().running;
    for (size_t i = 0, count = running.size(); i < count; ++i) {
        TweenBody* body = running[i].body();
        if (!body || body->parent.isActive()) continue;
        try {
            body->Step(body->unscaled ? unscaledDelta : delta);
        } catch (const std::exception& e) {  // reading or writing the value failed: only this tween ends
            LogException(e, "a tween");
            running[i].Kill();
        }
    }
    TweenPool::Shared().TakeBackEnded();
}

Tween Tweens::Make(Object* target) {
    TweenPool& all = TweenPool::Shared();
    if (all.free.empty()) {
        all.free.push_back(uint32_t(all.bodies.size()));
        all.bodies.push_back(std::make_unique<TweenBody>());
    }
    uint32_t index = all.free.back();
    all.free.pop_back();
    TweenBody& body = *all.bodies[index];
    body.active = true;
    body.target = body.subject = target;
    const auto* component = dynamic_cast<Component*>(target);
    body.on = component ? &component->sceneObject() : dynamic_cast<SceneObject*>(target);
    Tween tween;
    tween.index_ = index;
    tween.serial_ = body.serial;
    all.running.push_back(tween);
    return tween;
}

Tween Tweens::To(Getter get, Setter set, const Vec4& end, float duration, Object* target) {
    Tween tween = Make(target);
    TweenBody& body = *tween.body();
    body.get = std::move(get);
    body.set = std::move(set);
    body.given = end;
    body.duration = std::max(0.0f, duration);
    return tween;
}

Tween Tweens::To(float& value, float end, float duration, Object& owner) {
    return To([&value] { return Vec4{value}; }, [&value](const Vec4& v) { value = v.x; }, Vec4{end}, duration, &owner);
}

Tween Tweens::To(Color& value, const Color& end, float duration, Object& owner) {
    return To([&value] { return value.vec4(); }, [&value](const Vec4& v) { value = {v.x, v.y, v.z, v.w}; }, end.vec4(),
              duration, &owner);
}

Tween Tweens::NewSequence() {
    Tween tween = Make(nullptr);
    TweenBody& body = *tween.body();
    body.isSequence = true;
    body.ease = Ease::Linear;
    if (auto& spare = TweenPool::Shared().spareChildren; !spare.empty()) {
        body.children = std::move(spare.back());
        spare.pop_back();
    }
    return tween;
}

Tween Tweens::DelayedCall(float seconds, Tween::Callback callback) {
    return NewSequence().AppendInterval(seconds > 0 ? seconds : 0).AppendCallback(std::move(callback));
}

bool Tweens::Matches(const Tween& tween, const TweenFilter& which) {
    const TweenBody* body = tween.body();
    if (!body || body->parent.isActive()) return false;
    return (which.id.index() == 0 || body->id == which.id) && (!which.target || body->target.get() == which.target);
}

std::vector<Tween> Tweens::Matching(const TweenFilter& which) {
    std::vector<Tween> matching;
    for (const Tween& tween : TweenPool::Shared().running)
        if (Matches(tween, which)) matching.push_back(tween);
    return matching;
}

// Calls `control` for each selected tween, and returns how many of the calls returned true. Leaves out tweens that are
// started by these calls.
template <class Control>
int Tweens::ForEach(const TweenFilter& which, Control control) {
    const std::vector<Tween>& running = TweenPool::Shared().running;
    int met = 0;
    for (size_t i = 0, count = running.size(); i < count; ++i)
        if (const Tween tween = running[i]; Matches(tween, which)) met += control(tween);
    return met;
}

int Tweens::PlayAll(const TweenFilter& which) {
    return ForEach(which, [](const Tween& each) { return each.Play(); });
}
int Tweens::PlayForwardAll(const TweenFilter& which) {
    return ForEach(which, [](const Tween& each) { return each.PlayForward(); });
}
int Tweens::PlayBackwardAll(const TweenFilter& which) {
    return ForEach(which, [](const Tween& each) { return each.PlayBackward(); });
}
int Tweens::FlipAll(const TweenFilter& which) {
    return ForEach(which, [](const Tween& each) { return each.Flip(); });
}
int Tweens::PauseAll(const TweenFilter& which) {
    return ForEach(which, [](const Tween& each) { return each.Pause(); });
}
int Tweens::RestartAll(const TweenFilter& which, bool withDelay) {
    return ForEach(which, [&](const Tween& each) { return each.Restart(withDelay); });
}
int Tweens::RewindAll(const TweenFilter& which, bool withDelay) {
    return ForEach(which, [&](const Tween& each) { return each.Rewind(withDelay); });
}
int Tweens::SmoothRewindAll(const TweenFilter& which) {
    return ForEach(which, [](const Tween& each) { return each.SmoothRewind(); });
}
int Tweens::CompleteAll(const TweenFilter& which, bool withCallbacks) {
    return ForEach(which, [&](const Tween& each) { return each.Complete(withCallbacks); });
}
int Tweens::GotoAll(float seconds, bool andPlay, const TweenFilter& which) {
    return ForEach(which, [&](const Tween& each) { return each.Goto(seconds, andPlay); });
}
int Tweens::KillAll(const TweenFilter& which, bool complete) {
    return ForEach(which, [&](const Tween& each) { return each.Kill(complete); });
}

void KillTweensBelow(const Transform& root) {
    const std::vector<Tween>& running = TweenPool::Shared().running;
    for (size_t i = 0, count = running.size(); i < count; ++i) {
        if (!running[i].isActive()) continue;
        TweenBody& body = TweenBody::Of(running[i]);
        const SceneObject* moved = body.on.get();
        if (moved && !moved->activeInHierarchy() && moved->transform().IsChildOf(root)) body.Kill();
    }
}

// Calls `control` for each tween of this transform, but not for those that are started by these calls.
template <class Control>
static void ForEachOf(const Transform& transform, Control control) {
    const std::vector<Tween>& running = TweenPool::Shared().running;
    for (size_t i = 0, count = running.size(); i < count; ++i)
        if (const Tween tween = running[i]; tween && TweenBody::Of(tween).subject.get() == &transform) control(tween);
}

void HoldTweens(const Transform& transform) {
    ForEachOf(transform, [](const Tween& tween) {
        Tween whole = tween;
        while (TweenBody::Of(whole).parent) whole = TweenBody::Of(whole).parent;
        const bool isOver = whole != tween && TweenBody::Of(tween).isOver();  // the sequence goes on with others
        if (whole.isPlaying() && !isOver) whole.isBackward() ? whole.Rewind() : whole.Complete();
        if (tween) TweenBody::Of(tween).held = true;
    });
}

void ReleaseTweens(const Transform& transform) {
    ForEachOf(transform, [](const Tween& tween) {
        TweenBody& body = TweenBody::Of(tween);
        body.held = false;
        if (std::exchange(body.late, false)) body.Seek(body.position, false);
    });
}

void Tweens::Clear() {
    // a copy, since destroying a callback can run code that starts a tween
    const std::vector<Tween> all = TweenPool::Shared().running;
    for (const Tween& tween : all)
        if (TweenBody* body = tween.body()) body->onKill = nullptr;
    for (const Tween& tween : all) tween.Kill();
}

}  // namespace engine
