// Tweens: values that change by themselves over time.
//
//     Tweens::MoveLocal(door.transform(), {0, 2, 0}, 0.5f).SetEase(Ease::OutBack).OnComplete([] { ... });
//     Tween window = Tweens::NewSequence().Append(Tweens::Scale(...)).Join(InterfaceTweens::Fade(...));
//     window.AppendInterval(1);
//     window.Kill();                      // safe at any time, also long after its end
//     Tweens::PauseAll({.target = &door.transform()});  // the component that is tweened, not its object
//
// A new tween starts by itself at the next tween step, so settings made after the call still count. Once its delay is
// over, the start values are read and the start callback is called. Tweens run in game time unless set otherwise. A
// tween whose target was destroyed ends silently. The kill callback runs exactly once, however the tween ended.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Function.h"
#include "engine/math/Color.h"
#include "engine/math/Quat.h"
#include "engine/tween/Ease.h"
#include "engine/tween/TweenPath.h"

namespace engine {

class SceneObject;
class Transform;
class World;
struct TweenBody;
struct TweenPool;

enum class LoopType { Restart = 0, Yoyo = 1, Incremental = 2 };
enum class RotateMode { Fast = 0, FastBeyond360 = 1, WorldAxisAdd = 2, LocalAxisAdd = 3 };
BOOST_DESCRIBE_ENUM(LoopType, Restart, Yoyo, Incremental)
BOOST_DESCRIBE_ENUM(RotateMode, Fast, FastBeyond360, WorldAxisAdd, LocalAxisAdd)

// Which axes a rotation may change: all, or only one.
enum class AxisConstraint { None = 0, X = 2, Y = 4, Z = 8, W = 16 };
BOOST_DESCRIBE_ENUM(AxisConstraint, None, X, Y, Z, W)

using TweenId = std::variant<std::monostate, int, std::string>;

// A handle, which can be copied freely. Once the tween has ended, it returns fixed values and ignores all calls.
class Tween {
public:
    using Callback = Function<void()>;

    Tween() = default;
    bool isActive() const;  // whether the tween can still be played
    explicit operator bool() const { return isActive(); }
    bool isPlaying() const;
    bool isComplete() const;
    bool isInitialized() const;                                  // whether the start values have been read
    bool isDone() const { return !isActive() || isComplete(); }  // lets coroutines wait for the tween by co_await
    float duration(bool withLoops = true) const;                 // infinity for infinite loops
    float elapsed(bool withLoops = true) const;
    float share() const;             // the elapsed share of all loops, or of the current one if they are infinite
    float directionalShare() const;  // progress of the current loop; decreases while a loop runs back
    bool isBackward() const;
    float delay() const;
    int loops() const;  // below 0: infinite
    int completedLoops() const;
    std::shared_ptr<const TweenPath> path() const;  // the path of a MoveAlong tween, once it is initialised; else null
    TweenId id() const;
    Object* target() const;

    // Settings, to be made before the tween starts.
    Tween& SetDelay(float seconds);
    Tween& SetEase(Ease ease, float overshoot = 1.70158f);
    Tween& SetEase(Function<float(float)> ease);
    // -1: infinite. Incremental: each loop goes on from where the last one ended, except in sequences, where each begins
    // anew.
    Tween& SetLoops(int loops, LoopType type = LoopType::Restart);
    Tween& From(bool relative = false);  // runs from the given value to the current one
    Tween& SetStart(const Vec4& value);  // starts from this value instead of the current one
    Tween& SetRelative(bool relative = true);
    // the duration is a speed in units per second; ignored inside a sequence
    Tween& SetSpeedBased(bool speedBased = true);
    Tween& SetId(TweenId id);
    // sets the object by which a TweenFilter finds this tween; by default the tweened component
    Tween& SetTarget(Object* target);
    Tween& SetAutoKill(bool autoKill);  // off: the tween survives its end and can be played again
    Tween& SetUnscaled(bool unscaled = true);
    Tween& SetTimeScale(float scale);
    Tween& OnStart(Callback callback);
    Tween& OnUpdate(Callback callback);
    Tween& OnStepComplete(Callback callback);  // after every loop
    Tween& OnComplete(Callback callback);
    Tween& OnRewind(Callback callback);
    Tween& OnKill(Callback callback);
    // Sets another end value. A running tween changes its course and still arrives in time; if a duration is given, it
    // starts anew from the current value.
    Tween& ChangeEndValue(const Vec4& end, float duration = -1);

    // Controls. Each returns whether the tween is still alive.
    bool Play() const;
    bool PlayForward() const;
    bool PlayBackward() const;
    bool Flip() const;
    bool Pause() const;
    bool TogglePause() const;
    bool Restart(bool withDelay = true, float newDelay = -1) const;
    bool Rewind(bool withDelay = true) const;
    bool SmoothRewind() const;
    // Moves the tween to its end. Always calls OnComplete and the callbacks inside a sequence; with `withCallbacks`
    // also OnUpdate and OnStepComplete.
    bool Complete(bool withCallbacks = false) const;
    bool Goto(float seconds, bool andPlay = false) const;
    // moves to a point of a MoveAlong path; only exact without easing; 0 is the start
    bool GotoWaypoint(int waypoint, bool andPlay = false) const;
    bool ForceInit() const;  // reads the start values now
    bool Kill(bool complete = false) const;

    // These add a child to a sequence. They must be called before it starts.
    Tween& Append(Tween child);
    Tween& Prepend(Tween child);
    Tween& Join(Tween child);  // starts together with the last child
    Tween& Insert(float at, Tween child);
    Tween& AppendInterval(float seconds);
    Tween& PrependInterval(float seconds);
    Tween& AppendCallback(Callback callback);
    Tween& InsertCallback(float at, Callback callback);

    friend bool operator==(const Tween&, const Tween&) = default;

private:
    friend class Tweens;
    friend struct TweenBody;
    friend struct TweenPool;
    TweenBody* body() const;
    uint32_t index_ = 0, serial_ = 0;
};

// Selects the tweens that a function such as PauseAll applies to: all, or those with this id or this target.
struct TweenFilter {
    TweenId id;
    const Object* target = nullptr;
};

class Tweens {
public:
    // Lets `world` advance all tweens in each frame.
    static void Install(World& world);
    // Advances all tweens by one frame. Tests may call it directly.
    static void Advance(float delta, float unscaledDelta);

    // Tweens a value from its current state to `end`. Values with fewer than four components use only the first ones of
    // the vector.
    using Getter = Function<Vec4()>;
    using Setter = Function<void(const Vec4&)>;
    static Tween To(Getter get, Setter set, const Vec4& end, float duration, Object* target = nullptr);
    // Tweens a field of an engine object, such as a volume, a field of view or a background colour.
    static Tween To(float& value, float end, float duration, Object& owner);
    static Tween To(Color& value, const Color& end, float duration, Object& owner);

    // `snapping` rounds the values to whole numbers.
    static Tween Move(Transform& transform, const Vec3& end, float duration, bool snapping = false);
    static Tween MoveLocal(Transform& transform, const Vec3& end, float duration, bool snapping = false);
    static Tween MoveLocalAxis(Transform& transform, int axis, float end, float duration, bool snapping = false);
    static Tween Rotate(Transform& transform, const Vec3& end, float duration, RotateMode mode = RotateMode::Fast);
    static Tween RotateLocal(Transform& transform, const Vec3& end, float duration, RotateMode mode = RotateMode::Fast);
    static Tween Scale(Transform& transform, const Vec3& end, float duration);
    static Tween ScaleAxis(Transform& transform, int axis, float end, float duration);
    static Tween LookAt(Transform& transform, const Vec3& point, float duration,
                        AxisConstraint axis = AxisConstraint::None, const Vec3& up = Vec3::up);
    // These can run together with other tweens of the same transform: their changes are added.
    static Tween BlendMove(Transform& transform, const Vec3& by, float duration, bool local, bool snapping = false);
    static Tween BlendRotate(Transform& transform, const Vec3& by, float duration, bool local);
    static Tween BlendScale(Transform& transform, const Vec3& by, float duration);
    // Moves in `hops` arcs. Can run together with BlendMove.
    static Tween Jump(Transform& transform, const Vec3& end, float power, int hops, float duration, bool local = false,
                      bool snapping = false);
    // Moves from the current position through all points at constant speed. If the first point is the current position,
    // it counts as the start.
    static Tween MoveAlong(Transform& transform, std::vector<Vec3> points, float duration,
                           PathType type = PathType::Linear, bool local = false);

    // Punch and Shake let the position, rotation or scale swing and then return to its start. `elasticity` is between 0
    // and 1: how far a punch swings past the start.
    enum class Channel { LocalPosition, LocalRotation, LocalScale };
    static Tween Punch(Transform& transform, Channel channel, const Vec3& by, float duration, int vibrato = 10,
                       float elasticity = 1, bool snapping = false);
    static Tween Shake(Transform& transform, Channel channel, const Vec3& strength, float duration, int vibrato = 10,
                       float randomness = 90, bool fadeOut = true, bool snapping = false);

    static Tween NewSequence();
    static Tween DelayedCall(float seconds, Tween::Callback callback);

    // Control all tweens that the filter selects. Each returns the number of these tweens.
    static int PlayAll(const TweenFilter& which = {});
    static int PlayForwardAll(const TweenFilter& which = {});
    static int PlayBackwardAll(const TweenFilter& which = {});
    static int FlipAll(const TweenFilter& which = {});
    static int PauseAll(const TweenFilter& which = {});
    static int RestartAll(const TweenFilter& which = {}, bool withDelay = true);
    static int RewindAll(const TweenFilter& which = {}, bool withDelay = true);
    static int SmoothRewindAll(const TweenFilter& which = {});
    static int CompleteAll(const TweenFilter& which = {}, bool withCallbacks = false);
    static int GotoAll(float seconds, bool andPlay, const TweenFilter& which = {});
    static int KillAll(const TweenFilter& which = {}, bool complete = false);
    static std::vector<Tween> Matching(const TweenFilter& which = {});
    static bool IsTweening(const TweenFilter& which) { return !Matching(which).empty(); }
    static void Clear();  // ends all tweens without callbacks

private:
    friend class Tween;
    static Tween Make(Object* target);
    static bool Matches(const Tween& tween, const TweenFilter& which);
    static Tween RotateBy(Transform& transform, const Vec3& end, float duration, RotateMode mode, bool local);
    template <class Control>
    static int ForEach(const TweenFilter& which, Control control);
};

}  // namespace engine
