// The state behind a Tween handle. Pooled: a body serves many tweens one after another, told apart by `serial`.
#pragma once

#include "engine/tween/Tween.h"

namespace engine {

struct TweenBody {
    struct Child {
        float at = 0;
        Tween tween;               // or
        Tween::Callback callback;  // called when the time passes `at`
    };

    uint32_t serial = 0;
    bool active = false;

    TweenId id;
    Ref<Object> target;   // what the controls match
    Ref<Object> subject;  // what is moved: the tween ends with it
    Ref<SceneObject> on;  // where that is
    Tween parent;         // a sequence that drives it
    float delay = 0, duration = 0, overshoot = 1.70158f, timeScale = 1;
    int loops = 1;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::Unset;
    Function<float(float)> ownEase;
    bool from = false, relative = false, speedBased = false, autoKill = true, unscaled = false;

    Tweens::Getter get;
    Tweens::Setter set;
    // Instead of both, for tweens that run from 0 to 1 over something known only at the beginning. Called once with the
    // body that begins, it finds that and answers how far it goes, for speeds; below 0 when no distance is meant.
    Function<float(TweenBody* beginning, float progress), 128> course;
    Vec4 (*fit)(const Vec4& start,
                const Vec4& end) = nullptr;  // brings the end near the start: angles go the short way
    std::optional<Vec4> givenStart;
    Vec4 start, end, given;  // `given` is what the caller asked for; start and end follow from it at the beginning

    std::shared_ptr<TweenPath> way;
    int swings = -1;  // of a punch or a shake: its channel, and where that rests
    Vec3 swingsAbout;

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

    Tween::Callback onStart, onUpdate, onStep, onComplete, onRewind, onKill;

    bool isLost() const { return subject.everSet() && !subject; }
    bool endless() const { return loops < 0; }
    double full() const { return endless() ? std::numeric_limits<double>::infinity() : double(duration) * loops; }
    // Begins when needed, then goes to a position; below 0 is before its first moment. False when a callback ended the
    // tween or sent it elsewhere.
    bool Seek(double to, bool callbacks = true);
    bool Begin();
    void ReadStart();
    float Bend(float progress) const;
    bool SeekInSequence(int nextLoop, double to, bool callbacks);
    bool ApplyChildren(double to, bool callbacks);
    void Step(float delta);
    void Finish();  // reached its end
    void Kill();
    bool Call(const Tween::Callback& callback);
    static TweenBody& Of(const Tween& tween) { return *tween.body(); }
};

struct TweenPool {
    std::vector<std::unique_ptr<TweenBody>> bodies;
    std::vector<uint32_t> free;
    std::vector<Tween> running;  // in starting order; those in a sequence are run by it
    std::vector<Tween> ended;
    // Lists keep their room for whoever comes next.
    std::vector<std::vector<TweenBody::Child>> spareChildren;
    std::vector<std::shared_ptr<TweenPath>> ways;
    std::shared_ptr<TweenPath> SpareWay();
    std::vector<Vec3> points;  // while one is laid
    // Bodies of ended tweens are lent again only after the step: what they call may still run.
    void TakeBackEnded();
    static TweenPool& Shared();
};

}  // namespace engine
