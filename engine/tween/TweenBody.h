// The state behind a Tween handle. Bodies are pooled: each serves many tweens one after another, told apart by
// `serial`.
#pragma once

#include "engine/tween/Tween.h"

namespace engine {

struct TweenBody {
    struct Child {
        float at = 0;
        Tween tween;               // empty if this child is a callback
        Tween::Callback callback;  // called when the time passes `at`
    };

    uint32_t serial = 0;
    bool active = false;

    TweenId id;
    Ref<Object> target;   // the object by which a TweenFilter can select the tween
    Ref<Object> subject;  // the object that is changed; the tween ends with it
    Ref<SceneObject> on;  // the scene object of `subject`
    Tween parent;         // the sequence that contains this tween
    float delay = 0, duration = 0, overshoot = 1.70158f, timeScale = 1;
    int loops = 1;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::Unset;
    Function<float(float)> ownEase;
    bool from = false, relative = false, speedBased = false, autoKill = true, unscaled = false;

    Tweens::Getter get;
    Tweens::Setter set;
    // Used in place of `get` and `set` by tweens that learn only at their beginning what to change: it applies a
    // progress from 0 to 1. Its first call gets the tween's body as `beginning` and returns the distance, which
    // speed-based tweens need; below 0 if there is no distance.
    Function<float(TweenBody* beginning, float progress), 128> course;
    Vec4 (*fit)(const Vec4& start,
                const Vec4& end) = nullptr;  // moves the end close to the start, so that angles take the short way
    std::optional<Vec4> givenStart;
    // `given` is what the caller asked for; start and end are computed from it at the beginning
    Vec4 start, end, given;

    std::shared_ptr<TweenPath> way;
    // for a punch or a shake: the `Tweens::Channel` that it moves, such as the position; the value at rest, and the value
    // that it has set last
    int swings = -1;
    Vec3 swingsAbout, swungTo;

    bool isSequence = false;
    std::vector<Child> children;
    float lastAppended = 0;  // the time at which a child that is added by Join begins

    bool held = false, late = false;  // late: the object hasn't followed yet, since the tween is held
    bool playing = true, read = false, begun = false, backward = false, complete = false;
    float delayLeft = 0;
    double position = 0;  // in seconds, without the delay, with all loops
    int loop = 0, loopsDone = 0;
    double inLoop = notYet;  // the position in the current loop
    uint32_t moves = 0;      // increases when the tween is moved or ends, which shows whether a callback did so
    static constexpr double notYet = -1;

    Tween::Callback onStart, onUpdate, onStep, onComplete, onRewind, onKill;

    bool isLost() const { return subject.everSet() && !subject; }
    bool infinite() const { return loops < 0; }
    bool isOver() const { return position >= full(); }
    bool waits() const;  // whether this tween is held, or one that this sequence has yet to finish
    double full() const { return infinite() ? std::numeric_limits<double>::infinity() : double(duration) * loops; }
    // Begins the tween if necessary, then moves it to a position; a negative one is before the start. Returns false if
    // a callback has ended the tween or moved it elsewhere.
    bool Seek(double to, bool callbacks = true);
    bool Begin();
    void ReadStart();
    float Bend(float progress) const;
    bool SeekInSequence(int nextLoop, double to, bool callbacks);
    bool ApplyChildren(double to, bool callbacks);
    void Step(float delta);
    void Finish();  // called when the tween has reached its end
    void Kill();
    bool Call(const Tween::Callback& callback);
    static TweenBody& Of(const Tween& tween) { return *tween.body(); }
};

struct TweenPool {
    std::vector<std::unique_ptr<TweenBody>> bodies;
    std::vector<uint32_t> free;
    std::vector<Tween> running;  // in the order of their start; children of a sequence are advanced by the sequence
    std::vector<Tween> ended;
    // Punches and shakes by the slots of their transforms: each new tween of a scale looks for those of its transform.
    std::array<std::vector<const TweenBody*>, 256> swings;
    std::vector<const TweenBody*>& SwingsNear(uint32_t slot) { return swings[slot % swings.size()]; }
    // Lists of ended tweens, kept so that new tweens can reuse their memory.
    std::vector<std::vector<TweenBody::Child>> spareChildren;
    std::vector<std::shared_ptr<TweenPath>> ways;
    std::shared_ptr<TweenPath> SpareWay();
    std::vector<Vec3> points;  // temporary list for building a path, kept to reuse its memory
    // Returns the bodies of ended tweens to the pool. Called after the step, since their callbacks may run until then.
    void TakeBackEnded();
    static TweenPool& Shared();
};

}  // namespace engine
