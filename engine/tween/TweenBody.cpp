#include "engine/tween/TweenBody.h"

#include "engine/core/Log.h"

namespace engine {

TweenPool& TweenPool::Shared() {
    static TweenPool* pool = [] {
        auto* fresh = new TweenPool;
        fresh->bodies.push_back(std::make_unique<TweenBody>());  // index 0 belongs to no tween
        fresh->running.reserve(400);
        return fresh;
    }();
    return *pool;
}

void TweenPool::TakeBackEnded() {
    std::erase_if(running, [&](const Tween& tween) {
        if (!tween.isActive()) ended.push_back(tween);
        return !tween.isActive();
    });
    for (; !ended.empty(); ended.pop_back()) {
        const uint32_t index = ended.back().index_;
        TweenBody& body = *bodies[index];
        // the body is reset first, since the destructors of its callbacks may run any code
        TweenBody old = std::exchange(body, TweenBody());
        if (old.swings >= 0) std::erase(SwingsNear(old.subject.slot()), &body);
        old.children.clear();
        if (old.isSequence) spareChildren.push_back(std::move(old.children));
        body.serial = old.serial;
        body.moves = old.moves;
        free.push_back(index);
    }
}

std::shared_ptr<TweenPath> TweenPool::SpareWay() {
    for (const std::shared_ptr<TweenPath>& way : ways)
        if (way.use_count() == 1) return way;
    return ways.emplace_back(std::make_shared<TweenPath>());
}

bool TweenBody::Call(const Tween::Callback& callback) {
    if (!callback) return true;
    uint32_t life = serial;
    const Tween::Callback keep = callback;  // the callback may replace itself or kill the tween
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
    float distance = course ? course(this, 0) : 0;
    const Vec4 now = course ? Vec4{} : givenStart ? *givenStart : get();
    start = now;
    end = relative ? now + given : fit ? fit(now, given) : given;
    if (from) std::swap(start, end);
    if (!course) distance = (end - start).length();
    // Inside a sequence the duration stays as it was given, since the sequence was planned with it.
    if (speedBased && duration > 0 && distance >= 0 && !parent.isActive()) duration = distance / duration;
}

bool TweenBody::Begin() {
    begun = true;
    ReadStart();
    if (!std::isfinite(duration)) duration = duration > 0 ? std::numeric_limits<float>::max() : 0;
    return Call(onStart);
}

// Applies the children and callbacks between the current position and `to`. A callback at the very start is called each
// time the sequence sets out from there.
bool TweenBody::ApplyChildren(double to, bool callbacks) {
    const uint32_t mine = moves;
    const double from = std::exchange(inLoop, to);
    const bool forward = to >= from;
    for (size_t i = 0, count = children.size(); i < count; ++i) {
        const Child& child = children[forward ? i : count - 1 - i];
        if (child.callback) {
            const bool passed = forward ? child.at <= to && child.at > from : child.at >= to && child.at < from;
            if (passed && callbacks) Call(child.callback);
        } else if (TweenBody* body = child.tween.body()) {
            // seconds; smaller differences are rounding errors of the sequence's length, which is a sum
            constexpr double same = 1e-6;
            const double whole = body->full();
            double own = to - child.at - body->delay;
            if (std::fabs(own - whole) < same) own = whole;
            if (own < 0 && !body->begun) continue;
            if (body->begun && body->position == std::clamp(own, 0.0, whole) &&
                (whole > 0 || (body->loopsDone > 0) == (own >= 0)))
                continue;
            const Tween tween = child.tween;
            try {
                body->Seek(own, callbacks);
            } catch (const std::exception& e) {  // ends only this child, the others go on
                LogException(e, "a tween");
                tween.Kill();
            }
        }
        if (moves != mine) return false;
    }
    return true;
}

// Moves a sequence to the time `to` in the loop `nextLoop`. Each loop on the way is played to its end. Before the next
// one, all children are reset; with LoopType::Yoyo, the next one runs backward instead.
bool TweenBody::SeekInSequence(int nextLoop, double to, bool callbacks) {
    constexpr int most = 1000;  // after a very long jump, only the callbacks of the last loops are called
    const bool forward = nextLoop > loop, yoyo = loopType == LoopType::Yoyo;
    if (std::abs(int64_t(nextLoop) - loop) > most) loop = nextLoop - (forward ? most : -most) - (nextLoop - loop) % 2;
    while (loop != nextLoop) {
        const bool back = yoyo && loop % 2 == 1;
        if (!ApplyChildren(forward != back ? duration : 0, callbacks)) return false;
        if (!yoyo && !ApplyChildren(forward ? notYet : duration, false)) return false;
        loop += forward ? 1 : -1;
    }
    return ApplyChildren(to, callbacks);
}

float TweenBody::Bend(float progress) const {
    return ownEase ? ownEase(progress) : Evaluate(ease, progress, overshoot);
}

bool TweenBody::Seek(double to, bool callbacks) {
    if (isLost()) return Kill(), false;
    const uint32_t mine = ++moves;
    if (!begun && (!Begin() || moves != mine)) return false;
    if (isLost()) return Kill(), false;  // the start callback may have destroyed the object
    if (std::isnan(to)) to = 0;
    const bool reached = to >= 0, atEnd = !infinite() && to >= full();
    to = std::clamp(to, 0.0, full());
    int next = duration > 0 ? int(std::min(to / duration, double(std::numeric_limits<int>::max()))) : 0;
    if (atEnd) next = std::max(loops - 1, 0);
    const bool back = loopType == LoopType::Yoyo && next % 2 == 1;
    double at = atEnd ? duration : to - double(next) * duration;
    if (back) at = duration - at;

    const int doneBefore = loopsDone;
    position = to;
    loopsDone = atEnd ? loops : next;
    if (isSequence) {
        const bool isEven = ease == Ease::Linear && !ownEase;
        if (!isEven && at > 0 && at < duration) at = double(duration) * Bend(float(at / duration));
        if (!SeekInSequence(next, reached ? at : notYet, callbacks)) return false;
    } else {
        loop = next;
        inLoop = at;
        const float progress = duration > 0 ? float(at / duration) : reached != back;
        float bent = Bend(progress);
        if (loopType == LoopType::Incremental) bent += float(loop);
        const Vec4 value = start + (end - start) * bent;
        if (held)
            late = true;
        else if (course)
            course(nullptr, value.x);
        else
            set(value);
        if (moves != mine) return false;
    }
    if (!callbacks) return true;
    if (Call(onUpdate); moves != mine) return false;
    for (int i = doneBefore; onStep && i < loopsDone; ++i)
        if (Call(onStep); moves != mine) return false;
    if (parent.isActive() && atEnd && doneBefore < loopsDone) Call(onComplete);
    return moves == mine;
}

bool TweenBody::waits() const {
    return held || std::ranges::any_of(children, [](const Child& child) {
               const TweenBody* body = child.tween.body();
               return body && !body->isLost() && !body->isOver() && body->waits();
           });
}

void TweenBody::Step(float delta) {
    if (isLost()) return Kill();
    if (!playing || waits()) return;
    delta *= timeScale;
    if (!begun && !backward) {
        if (delayLeft > delta) {
            delayLeft -= delta;
            return;
        }
        delta -= std::exchange(delayLeft, 0.0f);
        if (!Begin() || !playing) return;
    } else if (delayLeft > 0 && !backward) {
        delayLeft -= delta;
        if (delayLeft > 0) return;
        delta = -std::exchange(delayLeft, 0.0f);
    }
    if (!Seek(position + (backward ? -delta : delta))) return;
    if (!backward && !infinite() && position >= full()) return Finish();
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
    ++moves;
    const Tween::Callback last = std::move(onKill);
    for (const Child& child : children)
        if (TweenBody* body = child.tween.body()) body->Kill();
    if (last) {
        try {
            last();
        } catch (const std::exception& e) {
            LogException(e, "kill callback of a tween");
        }
    }
}

}  // namespace engine
