#include "engine/tween/Tween.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/tween/TweenBody.h"

namespace engine {
namespace {

struct Pool {
    std::vector<std::unique_ptr<TweenBody>> bodies;
    std::vector<uint32_t> free;
    std::vector<Tween> running;  // in starting order; those in a sequence are run by it
};

Pool& pool() {
    static Pool* pool = [] {
        auto* fresh = new Pool;
        fresh->bodies.push_back(std::make_unique<TweenBody>());  // number 0 is nobody's
        fresh->running.reserve(400);
        return fresh;
    }();
    return *pool;
}

}  // namespace

// ---- one tween's run

bool TweenBody::Call(const std::function<void()>& callback) {
    if (!callback) return true;
    uint32_t life = serial;
    std::function<void()> keep = callback;  // it may replace or kill itself
    try {
        keep();
    } catch (const std::exception& e) {
        LogException(e, "callback of a tween");
        if (active && serial == life) Kill();
    }
    return active && serial == life;
}

void TweenBody::ReadStart() {
    if (std::exchange(read, true) || isSequence) return;
    float distance = prepare ? prepare(*this) : 0;
    Vec4 now = givenStart ? *givenStart : get();
    start = now;
    end = relative ? now + given : fit ? fit(now, given) : given;
    if (from) std::swap(start, end);
    if (!prepare) distance = (end - start).length();
    // A sequence planned with the duration as it was given.
    if (speedBased && duration > 0 && distance >= 0 && !parent.isActive()) duration = distance / duration;
}

bool TweenBody::Begin() {
    begun = true;
    ReadStart();
    return Call(onStart);
}

void TweenBody::Apply(double at, int loop) {
    float progress = duration > 0 ? float(at / duration) : 1;
    float bent = ownEase ? ownEase(progress) : Evaluate(ease, progress, overshoot);
    if (loopType == LoopType::Incremental) bent += float(loop);
    if (set) set(start + (end - start) * bent);
}

void TweenBody::ApplyChildren(double from, double to, bool callbacks) {
    uint32_t life = serial;
    const bool forward = to >= from;
    for (size_t i = 0, count = children.size(); i < count; ++i) {
        Child& child = children[forward ? i : count - 1 - i];
        if (child.callback) {
            bool passed = forward ? child.at <= to && (child.at > from || (from == 0 && child.at == 0)) : child.at >= to && child.at < from;
            if (passed && callbacks && !Call(std::function<void()>(child.callback))) return;
        } else if (TweenBody* body = child.tween.body()) {
            double own = to - child.at - body->delay;
            if (own < 0 && !body->begun) continue;
            if (body->begun && body->position == std::clamp(own, 0.0, body->full())) continue;
            if (!body->Seek(own, callbacks) && (!active || serial != life)) return;
        }
    }
}

bool TweenBody::Seek(double to, bool callbacks) {
    uint32_t life = serial;
    if (subject.everSet() && !subject) return Kill(), false;
    if (!begun && !Begin()) return false;
    to = std::clamp(to, 0.0, full());
    const bool atEnd = !endless() && to >= full();
    int loop = duration > 0 ? int(to / duration) : 0;
    if (atEnd) loop = std::max(loops - 1, 0);
    double at = atEnd ? duration : to - double(loop) * duration;
    if (loopType == LoopType::Yoyo && loop % 2 == 1) at = duration - at;

    const int doneBefore = loopsDone;
    const double before = position;
    position = to;
    loopsDone = atEnd ? loops : loop;
    if (isSequence) {
        if (loop != std::min(doneBefore, std::max(loops - 1, 0)) && loopType != LoopType::Yoyo) {
            // The loop that ended plays to its end, the next begins with everything where it was.
            bool forward = to > before;
            ApplyChildren(inLoop, forward ? duration : 0, callbacks);
            if (!active || serial != life) return false;
            inLoop = forward ? 0 : duration;
            ApplyChildren(forward ? duration : 0, inLoop, false);
        }
        double last = std::exchange(inLoop, at);
        ApplyChildren(last, at, callbacks);
    } else {
        Apply(at, loop);
    }
    if (!active || serial != life) return false;
    if (!callbacks) return true;
    if (!Call(onUpdate)) return false;
    for (int i = doneBefore; i < loopsDone; ++i)
        if (!Call(onStep)) return false;
    if (parent.isActive() && atEnd && before < to && !Call(onComplete)) return false;
    return true;
}

void TweenBody::Step(float delta) {
    if (!playing || !active) return;
    if (subject.everSet() && !subject) return Kill();
    delta *= timeScale;
    if (!begun && !backward) {
        if (delayLeft > delta) {
            delayLeft -= delta;
            return;
        }
        delta -= std::exchange(delayLeft, 0.0f);
        if (!Begin() || !Call(onPlay) || !playing) return;
    } else if (delayLeft > 0 && !backward) {
        delayLeft -= delta;
        if (delayLeft > 0) return;
        delta = -std::exchange(delayLeft, 0.0f);
    }
    if (!Seek(position + (backward ? -delta : delta))) return;
    if (!backward && !endless() && position >= full()) return Finish();
    if (backward && position <= 0) {
        playing = false;
        Call(onRewind);
    }
}

void TweenBody::Finish() {
    playing = false;
    complete = true;
    if (Call(onComplete) && complete && autoKill) Kill();
}

void TweenBody::Kill() {
    if (!active) return;
    active = false;
    ++serial;
    std::function<void()> last = std::move(onKill);
    std::vector<Child> orphans = std::move(children);
    for (Child& child : orphans)
        if (TweenBody* body = child.tween.body()) body->Kill();
    if (last) {
        try {
            last();
        } catch (const std::exception& e) {
            LogException(e, "kill callback of a tween");
        }
    }
    // Cleared before the body is lent again, and not here: a callback of it may be on the stack.
    pool().free.push_back(index);
}

// ---- the handle

TweenBody* Tween::body() const {
    TweenBody* body = pool().bodies[index_].get();
    return index_ != 0 && body->serial == serial_ && body->active ? body : nullptr;
}

bool Tween::isActive() const { return body() != nullptr; }
bool Tween::isPlaying() const { return body() && body()->playing; }
bool Tween::isComplete() const { return body() && body()->complete; }
bool Tween::isInitialized() const { return body() && body()->read; }
bool Tween::isBackward() const { return body() && body()->backward; }
float Tween::delay() const { return body() ? body()->delay : 0; }
int Tween::loops() const { return body() ? body()->loops : 0; }
float Tween::duration(bool withLoops) const { return !body() ? 0 : withLoops ? float(body()->full()) : body()->duration; }
float Tween::elapsed(bool withLoops) const {
    TweenBody* it = body();
    if (!it) return 0;
    if (withLoops || it->duration <= 0) return float(it->position);
    return it->complete ? it->duration : float(std::fmod(it->position, it->duration));
}
float Tween::share() const {
    float all = duration(body() && !body()->endless());
    return all > 0 ? elapsed(!body()->endless()) / all : 0;
}
float Tween::directionalShare() const {
    TweenBody* it = body();
    if (!it || it->duration <= 0) return 0;
    const float share = elapsed(false) / it->duration;
    const int loop = it->complete ? it->loops - 1 : it->loopsDone;
    return it->loopType == LoopType::Yoyo && loop % 2 == 1 ? 1 - share : share;
}
std::shared_ptr<const TweenPath> Tween::path() const { return body() ? body()->path : nullptr; }
int Tween::completedLoops() const { return body() ? body()->loopsDone : 0; }
TweenId Tween::id() const { return body() ? body()->id : TweenId(); }
Object* Tween::target() const { return body() ? body()->target.get() : nullptr; }

#define TWEEN_SETTING(Signature, ...)         \
    Tween& Tween::Signature {                 \
        if (TweenBody* it = body()) {         \
            __VA_ARGS__;                      \
        }                                     \
        return *this;                         \
    }

TWEEN_SETTING(SetDelay(float seconds), it->delay = it->delayLeft = seconds)
TWEEN_SETTING(SetEase(Ease ease, float overshoot), it->ease = ease; it->overshoot = overshoot)
TWEEN_SETTING(SetEase(std::function<float(float)> ease), it->ownEase = std::move(ease))
TWEEN_SETTING(SetLoops(int loops, LoopType type), it->loops = loops == 0 ? 1 : loops; it->loopType = type)
TWEEN_SETTING(From(bool relative), it->from = true; it->relative = relative)
TWEEN_SETTING(SetStart(const Vec4& value), it->givenStart = value)
TWEEN_SETTING(SetRelative(bool relative), it->relative = relative)
TWEEN_SETTING(SetSpeedBased(bool speedBased), it->speedBased = speedBased)
TWEEN_SETTING(SetId(TweenId id), it->id = std::move(id))
TWEEN_SETTING(SetTarget(Object* target), it->target = target)
TWEEN_SETTING(SetAutoKill(bool autoKill), it->autoKill = autoKill)
TWEEN_SETTING(SetUnscaled(bool unscaled), it->unscaled = unscaled)
TWEEN_SETTING(SetTimeScale(float scale), it->timeScale = scale)
TWEEN_SETTING(OnStart(std::function<void()> callback), it->onStart = std::move(callback))
TWEEN_SETTING(OnPlay(std::function<void()> callback), it->onPlay = std::move(callback))
TWEEN_SETTING(OnUpdate(std::function<void()> callback), it->onUpdate = std::move(callback))
TWEEN_SETTING(OnStepComplete(std::function<void()> callback), it->onStep = std::move(callback))
TWEEN_SETTING(OnComplete(std::function<void()> callback), it->onComplete = std::move(callback))
TWEEN_SETTING(OnRewind(std::function<void()> callback), it->onRewind = std::move(callback))
TWEEN_SETTING(OnKill(std::function<void()> callback), it->onKill = std::move(callback))
#undef TWEEN_SETTING

Tween& Tween::ChangeEndValue(const Vec4& end, float duration) {
    TweenBody* it = body();
    if (!it || it->isSequence || it->prepare || (it->subject.everSet() && !it->subject)) return *this;
    it->given = end;
    if (duration >= 0) it->duration = duration;
    if (!it->read) return *this;
    if (duration >= 0) {
        it->start = it->get();
        it->position = it->loopsDone = 0;
        it->complete = false;
    }
    it->end = it->relative ? it->start + end : it->fit ? it->fit(it->start, end) : end;
    return *this;
}

bool Tween::ForceInit() const {
    if (TweenBody* it = body(); it && !(it->subject.everSet() && !it->subject)) it->ReadStart();
    return isActive();
}

bool Tween::Play() const {
    TweenBody* it = body();
    if (!it) return false;
    bool atRest = it->backward ? it->begun && it->position <= 0 : it->complete;
    if (it->playing || atRest) return true;
    it->playing = true;
    if (it->begun) it->Call(it->onPlay);
    return true;
}

bool Tween::PlayForward() const {
    if (TweenBody* it = body()) it->backward = false;
    return Play();
}

bool Tween::PlayBackward() const {
    if (TweenBody* it = body()) {
        it->backward = true;
        it->complete = false;
    }
    return Play();
}

bool Tween::Flip() const {
    TweenBody* it = body();
    if (!it) return false;
    it->backward = !it->backward;
    if (it->backward) it->complete = false;
    return true;
}

bool Tween::Pause() const {
    if (TweenBody* it = body()) it->playing = false;
    return isActive();
}

bool Tween::TogglePause() const { return isPlaying() ? Pause() : Play(); }

bool Tween::Rewind(bool withDelay) const {
    TweenBody* it = body();
    if (!it) return false;
    bool moved = it->begun && it->position > 0;
    it->playing = it->backward = it->complete = false;
    if (it->begun && !it->Seek(0, false)) return true;
    it->loopsDone = 0;
    it->delayLeft = withDelay ? it->delay : 0;
    if (moved) it->Call(it->onRewind);
    return true;
}

bool Tween::Restart(bool withDelay, float newDelay) const {
    if (TweenBody* it = body(); it && newDelay >= 0) it->delay = newDelay;
    if (!Rewind(withDelay)) return false;
    return Play();
}

bool Tween::SmoothRewind() const {
    TweenBody* it = body();
    if (!it) return false;
    if (!it->begun || it->position <= 0) return Rewind();
    // Only the loop that is under way plays back.
    if (it->duration > 0 && !it->complete) it->position = std::fmod(it->position, double(it->duration)), it->loopsDone = 0;
    return PlayBackward();
}

bool Tween::Complete(bool withCallbacks) const {
    TweenBody* it = body();
    if (!it || it->complete || it->endless()) return it != nullptr;
    it->delayLeft = 0;
    it->backward = false;
    if (!it->Seek(it->full(), withCallbacks || it->isSequence)) return true;
    it->Finish();
    return true;
}

bool Tween::Goto(float seconds, bool andPlay) const {
    TweenBody* it = body();
    if (!it) return false;
    it->delayLeft = 0;
    it->complete = false;
    if (!it->Seek(seconds)) return true;
    it->playing = andPlay;
    if (!it->endless() && it->position >= it->full()) it->Finish();
    return true;
}

bool Tween::GotoWaypoint(int waypoint, bool andPlay) const {
    if (!ForceInit() || !path()) return isActive();
    return Goto(path()->ShareAt(waypoint) * body()->duration, andPlay);
}

bool Tween::Kill(bool complete) const {
    if (!body()) return false;
    if (complete) Complete();
    if (TweenBody* it = body()) it->Kill();
    return true;
}

// ---- sequences

Tween& Tween::Insert(float at, Tween child) {
    TweenBody *it = body(), *inner = child.body();
    if (!it || !inner || !it->isSequence || it->begun) return *this;
    inner->parent = *this;
    it->lastAppended = at;
    it->children.push_back({at, child, nullptr});
    it->duration = std::max(it->duration, at + inner->delay + (inner->endless() ? inner->duration : float(inner->full())));
    return *this;
}

Tween& Tween::Append(Tween child) { return Insert(body() ? body()->duration : 0, child); }
Tween& Tween::Join(Tween child) { return Insert(body() ? body()->lastAppended : 0, child); }

Tween& Tween::PrependInterval(float seconds) {
    TweenBody* it = body();
    if (!it || it->begun) return *this;
    for (TweenBody::Child& child : it->children) child.at += seconds;
    it->duration += seconds;
    it->lastAppended += seconds;
    return *this;
}

Tween& Tween::Prepend(Tween child) {
    if (TweenBody* inner = child.body()) PrependInterval(inner->delay + float(inner->full()));
    return Insert(0, child);
}

Tween& Tween::AppendInterval(float seconds) {
    if (TweenBody* it = body()) it->lastAppended = it->duration, it->duration += seconds;
    return *this;
}

Tween& Tween::InsertCallback(float at, std::function<void()> callback) {
    if (TweenBody* it = body()) {
        it->children.push_back({at, {}, std::move(callback)});
        it->duration = std::max(it->duration, at);
    }
    return *this;
}

Tween& Tween::AppendCallback(std::function<void()> callback) { return InsertCallback(body() ? body()->duration : 0, std::move(callback)); }

// ---- all tweens

void Tweens::Install(World& world) {
    Clear();
    world.OnPhase(Phase::Tweens, "tweens", [] { Advance(Time::delta(), Time::unscaledDelta()); });
}

void Tweens::Advance(float delta, float unscaledDelta) {
    std::vector<Tween>& running = pool().running;
    for (size_t i = 0, count = running.size(); i < count; ++i) {
        TweenBody* body = running[i].body();
        if (!body || body->parent.isActive()) continue;
        try {
            body->Step(body->unscaled ? unscaledDelta : delta);
        } catch (const std::exception& e) {  // what it reads or writes failed: only this one ends
            LogException(e, "a tween");
            running[i].Kill();
        }
    }
    std::erase_if(running, [](const Tween& tween) { return !tween.isActive(); });
}

Tween Tweens::Make(Object* target) {
    Pool& all = pool();
    if (all.free.empty()) {
        all.free.push_back(uint32_t(all.bodies.size()));
        all.bodies.push_back(std::make_unique<TweenBody>());
    }
    uint32_t index = all.free.back();
    all.free.pop_back();
    TweenBody& body = *all.bodies[index];
    uint32_t serial = body.serial;
    body = TweenBody();
    body.index = index;
    body.serial = serial;
    body.active = true;
    body.target = body.subject = target;
    Tween tween;
    tween.index_ = index;
    tween.serial_ = serial;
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
    return To([&value] { return value.vec4(); }, [&value](const Vec4& v) { value = {v.x, v.y, v.z, v.w}; }, end.vec4(), duration, &owner);
}

Tween Tweens::NewSequence() {
    Tween tween = Make(nullptr);
    tween.body()->isSequence = true;
    tween.body()->ease = Ease::Linear;
    return tween;
}

Tween Tweens::DelayedCall(float seconds, std::function<void()> callback) {
    return NewSequence().AppendInterval(seconds).AppendCallback(std::move(callback));
}

std::vector<Tween> Tweens::Matching(const TweenFilter& which) {
    std::vector<Tween> matching;
    for (const Tween& tween : pool().running) {
        TweenBody* body = tween.body();
        if (!body || body->parent.isActive()) continue;
        if (which.id.index() != 0 && body->id != which.id) continue;
        if (which.target && body->target.get() != which.target) continue;
        matching.push_back(tween);
    }
    return matching;
}

template <class Control>
int Tweens::ForEach(const TweenFilter& which, Control control) {
    int met = 0;
    for (const Tween& tween : Matching(which)) met += control(tween);
    return met;
}

int Tweens::PlayAll(const TweenFilter& which) { return ForEach(which, [](const Tween& each) { return each.Play(); }); }
int Tweens::PlayForwardAll(const TweenFilter& which) { return ForEach(which, [](const Tween& each) { return each.PlayForward(); }); }
int Tweens::PlayBackwardAll(const TweenFilter& which) { return ForEach(which, [](const Tween& each) { return each.PlayBackward(); }); }
int Tweens::FlipAll(const TweenFilter& which) { return ForEach(which, [](const Tween& each) { return each.Flip(); }); }
int Tweens::PauseAll(const TweenFilter& which) { return ForEach(which, [](const Tween& each) { return each.Pause(); }); }
int Tweens::RestartAll(const TweenFilter& which, bool withDelay) {
    return ForEach(which, [&](const Tween& each) { return each.Restart(withDelay); });
}
int Tweens::RewindAll(const TweenFilter& which, bool withDelay) {
    return ForEach(which, [&](const Tween& each) { return each.Rewind(withDelay); });
}
int Tweens::SmoothRewindAll(const TweenFilter& which) { return ForEach(which, [](const Tween& each) { return each.SmoothRewind(); }); }
int Tweens::CompleteAll(const TweenFilter& which, bool withCallbacks) {
    return ForEach(which, [&](const Tween& each) { return each.Complete(withCallbacks); });
}
int Tweens::GotoAll(float seconds, bool andPlay, const TweenFilter& which) {
    return ForEach(which, [&](const Tween& each) { return each.Goto(seconds, andPlay); });
}
int Tweens::KillAll(const TweenFilter& which, bool complete) {
    return ForEach(which, [&](const Tween& each) { return each.Kill(complete); });
}

void Tweens::Clear() {
    for (const Tween& tween : std::exchange(pool().running, {}))
        if (TweenBody* body = tween.body()) {
            body->onKill = nullptr;
            body->Kill();
        }
}

}  // namespace engine
