#include "engine/tween/TweenBody.h"

#include "engine/core/Log.h"

namespace engine {

TweenPool& TweenPool::Shared() {
    static TweenPool* pool = [] {
        auto* fresh = new TweenPool;
        fresh->bodies.push_back(std::make_unique<TweenBody>());  // number 0 is nobody's
        fresh->running.reserve(400);
        return fresh;
    }();
    return *pool;
}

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
    if (!std::isfinite(duration)) duration = duration > 0 ? std::numeric_limits<float>::max() : 0;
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
            bool passed = forward ? child.at <= to && (child.at > from || (from == 0 && child.at == 0))
                                  : child.at >= to && child.at < from;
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
    to = std::isnan(to) ? 0 : std::clamp(to, 0.0, full());
    const bool atEnd = !endless() && to >= full();
    int loop = duration > 0 ? int(std::min(to / duration, double(std::numeric_limits<int>::max()))) : 0;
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
    for (int i = doneBefore; onStep && i < loopsDone; ++i)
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
    TweenPool::Shared().free.push_back(index);
}

}  // namespace engine
