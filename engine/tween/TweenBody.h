// The state behind a Tween handle. Pooled: a body serves many tweens one after another, told apart by `serial`.
#pragma once

#include "engine/tween/Tween.h"

namespace engine {

struct TweenBody {
    struct Child {
        float at = 0;
        Tween tween;                     // or
        std::function<void()> callback;  // called when the time passes `at`
    };

    uint32_t serial = 0;
    bool active = false;

    TweenId id;
    Ref<Object> target;   // what the controls match
    Ref<Object> subject;  // what is moved: the tween ends with it
    Tween parent;         // a sequence that drives it
    float delay = 0, duration = 0, overshoot = 1.70158f, timeScale = 1;
    int loops = 1;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::Unset;
    std::function<float(float)> ownEase;
    bool from = false, relative = false, speedBased = false, autoKill = true, unscaled = false;

    // Of tweens that run from 0 to 1 over something known only at the beginning: finds it, and answers how far it goes,
    // for speeds; below 0 when no distance is meant.
    std::function<float(TweenBody& body)> prepare;
    std::function<Vec4()> get;
    std::function<void(const Vec4&)> set;
    Vec4 (*fit)(const Vec4& start,
                const Vec4& end) = nullptr;  // brings the end near the start: angles go the short way
    std::optional<Vec4> givenStart;
    Vec4 start, end, given;  // `given` is what the caller asked for; start and end follow from it at the beginning

    std::shared_ptr<const TweenPath> path;

    bool isSequence = false;
    std::vector<Child> children;
    float lastAppended = 0;  // where the last child began, for Join

    bool playing = true, read = false, begun = false, backward = false, complete = false, rewound = false;
    float delayLeft = 0;
    double position = 0;  // without the delay, loops included
    int loop = 0, loopsDone = 0;
    double inLoop = notYet;  // where in that loop it stands
    uint32_t moves = 0;      // grows whenever it is sent somewhere or ends, which callbacks may do
    static constexpr double notYet = -1;

    std::function<void()> onStart, onPlay, onUpdate, onStep, onComplete, onRewind, onKill;

    bool endless() const { return loops < 0; }
    double full() const { return endless() ? std::numeric_limits<double>::infinity() : double(duration) * loops; }
    // Begins when needed, then goes to a position; below 0 is before its first moment. False when a callback ended the
    // tween or sent it elsewhere.
    bool Seek(double to, bool callbacks = true);
    bool Begin();
    void ReadStart();
    bool SeekInSequence(int nextLoop, double to, bool callbacks);
    bool ApplyChildren(double to, bool callbacks);
    void Step(float delta);
    void Finish();  // reached its end
    void Kill();
    bool Call(const std::function<void()>& callback);
    static TweenBody& Of(const Tween& tween) { return *tween.body(); }
};

struct TweenPool {
    std::vector<std::unique_ptr<TweenBody>> bodies;
    std::vector<uint32_t> free;
    std::vector<Tween> running;  // in starting order; those in a sequence are run by it
    // Bodies of ended tweens are lent again only after the step: what they call may still run.
    void TakeBackEnded();
    static TweenPool& Shared();
};

}  // namespace engine
