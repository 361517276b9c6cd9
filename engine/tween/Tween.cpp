/*
 * Implements handles onto pooled tween state. The methods look the state up through body() when
 * called, so a handle whose tween has ended gets fixed values or does nothing. Settings only store
 * fields that later steps read. Controls that change the position go through Seek, whose false
 * result means that the tween was ended or moved again meanwhile, so they stop there. Reaching the
 * end leads to Finish, which calls onComplete and may kill the tween. The sequence functions place
 * children and callbacks at time offsets in one list and keep the total duration up to date.
 */
#include "engine/tween/Tween.h"

#include "engine/tween/TweenBody.h"

namespace engine {

// Bodies are reused, so the index alone doesn't identify a tween. Kill raises the body's serial,
// which cuts off older handles. Index 0 holds a placeholder, so a default handle can be looked up,
// too.
TweenBody* Tween::body() const {
    TweenBody* body = TweenPool::Shared().bodies[index_].get();
    return index_ != 0 && body->serial == serial_ && body->active ? body : nullptr;
}

bool Tween::isActive() const {
    return body() != nullptr;
}
bool Tween::isPlaying() const {
    return body() && body()->playing;
}
bool Tween::isComplete() const {
    return body() && body()->complete;
}
bool Tween::isInitialized() const {
    return body() && body()->read;
}
bool Tween::isBackward() const {
    return body() && body()->backward;
}
float Tween::delay() const {
    return body() ? body()->delay : 0;
}
int Tween::loops() const {
    return body() ? body()->loops : 0;
}
float Tween::duration(bool withLoops) const {
    return !body() ? 0 : withLoops ? float(body()->full()) : body()->duration;
}
float Tween::elapsed(bool withLoops) const {
    TweenBody* it = body();
    if (!it) return 0;
    if (withLoops || it->duration <= 0) return float(it->position);
    // At the end of a loop fmod gives 0: position 6 with duration 2 would read as 0. A complete
    // tween therefore reports its whole duration.
    return it->complete ? it->duration : float(std::fmod(it->position, it->duration));
}
float Tween::share() const {
    float all = duration(body() && !body()->infinite());
    // A positive `all` implies a live body, so body() can be dereferenced here.
    return all > 0 ? elapsed(!body()->infinite()) / all : 0;
}
float Tween::directionalShare() const {
    TweenBody* it = body();
    if (!it || it->duration <= 0) return 0;
    const float share = elapsed(false) / it->duration;
    // On completion loopsDone equals loops, one past the last loop's index. With two Yoyo loops,
    // the last index is 1, which is odd, so the final share is 1 - 1 = 0.
    const int loop = it->complete ? it->loops - 1 : it->loopsDone;
    return it->loopType == LoopType::Yoyo && loop % 2 == 1 ? 1 - share : share;
}
std::shared_ptr<const TweenPath> Tween::path() const {
    return body() ? body()->way : nullptr;
}
int Tween::completedLoops() const {
    return body() ? body()->loopsDone : 0;
}
TweenId Tween::id() const {
    return body() ? body()->id : TweenId();
}
Object* Tween::target() const {
    return body() ? body()->target.get() : nullptr;
}

#define TWEEN_SETTING(Signature, ...) \
    Tween& Tween::Signature {         \
        if (TweenBody* it = body()) { \
            __VA_ARGS__;              \
        }                             \
        return *this;                 \
    }

// `delay` is kept for restarts, while Step counts `delayLeft` down.
TWEEN_SETTING(SetDelay(float seconds), it->delay = it->delayLeft = seconds)
TWEEN_SETTING(SetEase(Ease ease, float overshoot), it->ease = ease; it->overshoot = overshoot)
TWEEN_SETTING(SetEase(Function<float(float)> ease), it->ownEase = std::move(ease))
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
TWEEN_SETTING(OnStart(Callback callback), it->onStart = std::move(callback))
TWEEN_SETTING(OnUpdate(Callback callback), it->onUpdate = std::move(callback))
TWEEN_SETTING(OnStepComplete(Callback callback), it->onStep = std::move(callback))
TWEEN_SETTING(OnComplete(Callback callback), it->onComplete = std::move(callback))
TWEEN_SETTING(OnRewind(Callback callback), it->onRewind = std::move(callback))
TWEEN_SETTING(OnKill(Callback callback), it->onKill = std::move(callback))
#undef TWEEN_SETTING

Tween& Tween::ChangeEndValue(const Vec4& end, float duration) {
    TweenBody* it = body();
    if (!it || it->isSequence || it->course || it->isLost()) return *this;
    it->given = end;
    if (duration >= 0) it->duration = duration;
    // Before the start is read, storing `given` is enough, as ReadStart derives the end from it.
    if (!it->read) return *this;
    if (duration >= 0) {
        // Makes a Seek that is still running, for example one whose callback called this, stop
        // instead of going on with old values.
        ++it->moves;
        it->start = it->get();
        it->position = it->loop = it->loopsDone = 0;
        it->complete = false;
    }
    // A relative end counts from the start: start 3 and end 2 give 5.
    it->end = it->relative ? it->start + end : it->fit ? it->fit(it->start, end) : end;
    return *this;
}

bool Tween::ForceInit() const {
    if (TweenBody* it = body(); it && !it->isLost()) it->ReadStart();
    // Reading the start runs getters, which may end the tween, so its state is checked afresh.
    return isActive();
}

bool Tween::Play() const {
    TweenBody* it = body();
    if (!it) return false;
    // A tween at rest has nothing left to play in its direction. A backward tween that hasn't
    // begun is not at rest.
    bool atRest = it->backward ? it->begun && it->position <= 0 : it->complete;
    if (it->playing || atRest) return true;
    it->playing = true;
    return true;
}

bool Tween::PlayForward() const {
    if (TweenBody* it = body()) it->backward = false;
    return Play();
}

bool Tween::PlayBackward() const {
    if (TweenBody* it = body()) {
        it->backward = true;
        // Otherwise elapsed(false) would report the full duration while the tween runs back.
        it->complete = false;
    }
    return Play();
}

bool Tween::Flip() const {
    TweenBody* it = body();
    if (!it) return false;
    it->backward = !it->backward;
    // `playing` is left alone, so a finished tween that is flipped stays still until Play.
    if (it->backward) it->complete = false;
    return true;
}

bool Tween::Pause() const {
    if (TweenBody* it = body()) it->playing = false;
    return isActive();
}

bool Tween::TogglePause() const {
    return isPlaying() ? Pause() : Play();
}

bool Tween::Rewind(bool withDelay) const {
    TweenBody* it = body();
    if (!it) return false;
    // Must be read before Seek, which resets the position.
    bool moved = it->begun && it->position > 0;
    it->playing = it->backward = it->complete = false;
    // A tween that hasn't begun is not sought, since Seek would begin it and call onStart.
    if (it->begun && !it->Seek(TweenBody::notYet, false)) return true;
    it->loopsDone = 0;
    it->delayLeft = withDelay ? it->delay : 0;
    if (moved) it->Call(it->onRewind);
    return true;
}

bool Tween::Restart(bool withDelay, float newDelay) const {
    // Set before Rewind, which copies it into delayLeft. It also holds for later restarts.
    if (TweenBody* it = body(); it && newDelay >= 0) it->delay = newDelay;
    if (!Rewind(withDelay)) return false;
    return Play();
}

bool Tween::SmoothRewind() const {
    TweenBody* it = body();
    if (!it) return false;
    if (!it->begun || it->position <= 0) return Rewind();
    // Plays only the current loop backward, from the visible position. With incremental loops, plays all loops
    // backward.
    if (it->loopType != LoopType::Incremental) {
        ++it->moves;
        // inLoop is already mirrored for Yoyo: with duration 2, position 3.5 lies 1.5 into the
        // returning loop, so inLoop is 0.5 and that much is played back.
        it->position = it->inLoop;
        it->loop = it->loopsDone = 0;
    }
    return PlayBackward();
}

bool Tween::Complete(bool withCallbacks) const {
    TweenBody* it = body();
    if (!it || it->complete || it->infinite()) return it != nullptr;
    it->delayLeft = 0;
    it->backward = false;
    it->complete = true;  // set before the callbacks, since they may call Complete, too
    // A sequence seeks with callbacks in any case, because ApplyChildren calls the inserted ones
    // only then.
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
    // Finish clears `playing` again, so `andPlay` has no effect at the end.
    if (!it->infinite() && it->position >= it->full()) it->Finish();
    return true;
}

bool Tween::GotoWaypoint(int waypoint, bool andPlay) const {
    // ForceInit comes first because ReadStart may turn a speed into a duration: distance 10 at
    // speed 5 becomes 2 seconds.
    if (!ForceInit() || !path()) return isActive();
    return Goto(path()->ShareAt(waypoint) * body()->duration, andPlay);
}

bool Tween::Kill(bool complete) const {
    if (!body()) return false;
    if (complete) Complete();
    // Looked up again, since Complete may already have killed the tween. An infinite tween isn't
    // completed, only killed.
    if (TweenBody* it = body()) it->Kill();
    return true;
}

// ---- sequences

// Returns the time that a child takes in its sequence, with delay and loops. An infinite child counts as one loop.
static float LengthOf(const TweenBody& child) {
    return child.delay + (child.infinite() ? child.duration : float(child.full()));
}

Tween& Tween::Insert(float at, Tween child) {
    TweenBody *it = body(), *inner = child.body();
    if (!it || !inner || !it->isSequence || it->begun) return *this;
    // Follows the parents upward, so indirect cycles are refused, too: if A holds B, A can't be
    // added to B.
    for (Tween outer = *this; outer; outer = outer.body()->parent)
        if (outer == child) return *this;  // a sequence can't contain itself
    // Having a parent changes the child: ReadStart keeps its duration as given, and Seek calls its
    // onComplete, since the sequence moves children without Finish.
    inner->parent = *this;
    it->lastAppended = at;
    // Children are applied in the order of this list, not sorted by time, and in reverse when
    // running backward.
    it->children.push_back({at, child, nullptr});
    // The child's length is taken now; later changes to its delay or loops don't extend the
    // sequence. At 2 with length 1.5, a duration of 3 becomes 3.5.
    it->duration = std::max(it->duration, at + LengthOf(*inner));
    return *this;
}

Tween& Tween::Append(Tween child) {
    return Insert(body() ? body()->duration : 0, child);
}
Tween& Tween::Join(Tween child) {
    return Insert(body() ? body()->lastAppended : 0, child);
}

Tween& Tween::PrependInterval(float seconds) {
    TweenBody* it = body();
    if (!it || it->begun) return *this;
    for (TweenBody::Child& child : it->children) child.at += seconds;
    it->duration += seconds;
    // Moves along with the children, so that Join still meets the same one.
    it->lastAppended += seconds;
    return *this;
}

Tween& Tween::Prepend(Tween child) {
    // Makes room first: with a child of length 2, others at 0 and 1 move to 2 and 3. Insert then
    // sets lastAppended to 0, so a following Join starts with the prepended child.
    if (TweenBody* inner = child.body()) PrependInterval(LengthOf(*inner));
    return Insert(0, child);
}

Tween& Tween::AppendInterval(float seconds) {
    if (TweenBody* it = body()) {
        // A following Join starts with the interval, not after it: with duration 3 and an interval
        // of 1, it starts at 3.
        it->lastAppended = it->duration;
        it->duration += seconds;
    }
    return *this;
}

Tween& Tween::InsertCallback(float at, Callback callback) {
    if (TweenBody* it = body()) {
        // The empty handle marks a pure callback entry. lastAppended stays, so Join still refers
        // to the previous tween or interval.
        it->children.push_back({at, {}, std::move(callback)});
        it->duration = std::max(it->duration, at);
    }
    return *this;
}

Tween& Tween::AppendCallback(Callback callback) {
    return InsertCallback(body() ? body()->duration : 0, std::move(callback));
}

}  // namespace engine
