// Values that move by themselves.
//
//     Tweens::MoveLocal(door.transform(), {0, 2, 0}, 0.5f).SetEase(Ease::OutBack).OnComplete([] { ... });
//     Tween window = Tweens::NewSequence().Append(Tweens::Scale(...)).Join(InterfaceTweens::Fade(...));
//     window.AppendInterval(1);
//     window.Kill();                      // safe at any time, also long after its end
//     Tweens::PauseAll({.target = &door.transform()});  // what was tweened, not its object
//
// A new tween starts by itself at the next tween step, so settings made after the call count; start values are read and
// the start callback is called once its delay is over. Game time, unless told otherwise. A tween of a destroyed target
// ends quietly; the kill callback runs exactly once, whatever ended it.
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

// What may turn: everything, or only one axis.
enum class AxisConstraint { None = 0, X = 2, Y = 4, Z = 8, W = 16 };
BOOST_DESCRIBE_ENUM(AxisConstraint, None, X, Y, Z, W)

using TweenId = std::variant<std::monostate, int, std::string>;

// A handle: copied freely, a dead one answers fixed values and ignores what it is told.
class Tween {
public:
    using Callback = Function<void()>;

    Tween() = default;
    bool isActive() const;  // it can still be played
    explicit operator bool() const { return isActive(); }
    bool isPlaying() const;
    bool isComplete() const;
    bool isInitialized() const;                                  // start values were read
    bool isDone() const { return !isActive() || isComplete(); }  // to wait for in a sequence
    float duration(bool withLoops = true) const;                 // infinity for endless loops
    float elapsed(bool withLoops = true) const;
    float share() const;             // elapsed share of one or all finite loops
    float directionalShare() const;  // of the present loop; falls while a loop runs back
    bool isBackward() const;
    float delay() const;
    int loops() const;  // below 0: endless
    int completedLoops() const;
    std::shared_ptr<const TweenPath> path() const;  // of a move along one, once it is initialised
    TweenId id() const;
    Object* target() const;

    // Settings, before it starts.
    Tween& SetDelay(float seconds);
    Tween& SetEase(Ease ease, float overshoot = 1.70158f);
    Tween& SetEase(Function<float(float)> ease);
    // -1: endless. Incremental: each goes on from where the last one ended; not those of a sequence, which begins anew.
    Tween& SetLoops(int loops, LoopType type = LoopType::Restart);
    Tween& From(bool relative = false);  // runs from the given value to the present one
    Tween& SetStart(const Vec4& value);  // sets out from there instead of where it is
    Tween& SetRelative(bool relative = true);
    Tween& SetSpeedBased(bool speedBased = true);  // the duration is units a second; not inside a sequence
    Tween& SetId(TweenId id);
    Tween& SetTarget(Object* target);   // what the controls match; the tweened component by default
    Tween& SetAutoKill(bool autoKill);  // off: it survives its end and can be played again
    Tween& SetUnscaled(bool unscaled = true);
    Tween& SetTimeScale(float scale);
    Tween& OnStart(Callback callback);
    Tween& OnUpdate(Callback callback);
    Tween& OnStepComplete(Callback callback);  // after every loop
    Tween& OnComplete(Callback callback);
    Tween& OnRewind(Callback callback);
    Tween& OnKill(Callback callback);
    // While it runs, too: it bends towards the new end and arrives in time. With a duration it sets out anew from where
    // it is.
    Tween& ChangeEndValue(const Vec4& end, float duration = -1);

    // Control. Each answers whether it found a living tween.
    bool Play() const;
    bool PlayForward() const;
    bool PlayBackward() const;
    bool Flip() const;
    bool Pause() const;
    bool TogglePause() const;
    bool Restart(bool withDelay = true, float newDelay = -1) const;
    bool Rewind(bool withDelay = true) const;
    bool SmoothRewind() const;
    // OnComplete always comes, and what a sequence calls on its way; `withCallbacks`: OnUpdate and OnStepComplete, too.
    bool Complete(bool withCallbacks = false) const;
    bool Goto(float seconds, bool andPlay = false) const;
    bool GotoWaypoint(int waypoint, bool andPlay = false) const;  // of an evenly eased path; 0 is its start
    bool ForceInit() const;                                       // reads the start values now
    bool Kill(bool complete = false) const;

    // For sequences, before they start.
    Tween& Append(Tween child);
    Tween& Prepend(Tween child);
    Tween& Join(Tween child);  // beside the last one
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

// Which tweens a control means: all, or those with this id, or this target.
struct TweenFilter {
    TweenId id;
    const Object* target = nullptr;
};

class Tweens {
public:
    // Takes its place in the frame.
    static void Install(World& world);
    // The step of one frame; tests may call it themselves.
    static void Advance(float delta, float unscaledDelta);

    // From the present value to `end`. Up to four numbers of the vector count.
    using Getter = Function<Vec4()>;
    using Setter = Function<void(const Vec4&)>;
    static Tween To(Getter get, Setter set, const Vec4& end, float duration, Object* target = nullptr);
    // A field of an engine object: a volume, a field of view, a background.
    static Tween To(float& value, float end, float duration, Object& owner);
    static Tween To(Color& value, const Color& end, float duration, Object& owner);

    // Snapping: to whole numbers.
    static Tween Move(Transform& transform, const Vec3& end, float duration, bool snapping = false);
    static Tween MoveLocal(Transform& transform, const Vec3& end, float duration, bool snapping = false);
    static Tween MoveLocalAxis(Transform& transform, int axis, float end, float duration, bool snapping = false);
    static Tween Rotate(Transform& transform, const Vec3& end, float duration, RotateMode mode = RotateMode::Fast);
    static Tween RotateLocal(Transform& transform, const Vec3& end, float duration, RotateMode mode = RotateMode::Fast);
    static Tween Scale(Transform& transform, const Vec3& end, float duration);
    static Tween ScaleAxis(Transform& transform, int axis, float end, float duration);
    static Tween LookAt(Transform& transform, const Vec3& point, float duration,
                        AxisConstraint axis = AxisConstraint::None, const Vec3& up = Vec3::up);
    // These add up with others on the same transform.
    static Tween BlendMove(Transform& transform, const Vec3& by, float duration, bool local, bool snapping = false);
    static Tween BlendRotate(Transform& transform, const Vec3& by, float duration, bool local);
    static Tween BlendScale(Transform& transform, const Vec3& by, float duration);
    // An arc over the ground in `hops` hops; adds up with moves that blend.
    static Tween Jump(Transform& transform, const Vec3& end, float power, int hops, float duration, bool local = false,
                      bool snapping = false);
    // From where it is through all points at even speed; a first point where it already is counts as the start.
    static Tween MoveAlong(Transform& transform, std::vector<Vec3> points, float duration,
                           PathType type = PathType::Linear, bool local = false);

    // There and back, swinging out. Elasticity 0 to 1: how far past the start it swings.
    enum class Channel { LocalPosition, LocalRotation, LocalScale };
    static Tween Punch(Transform& transform, Channel channel, const Vec3& by, float duration, int vibrato = 10,
                       float elasticity = 1, bool snapping = false);
    static Tween Shake(Transform& transform, Channel channel, const Vec3& strength, float duration, int vibrato = 10,
                       float randomness = 90, bool fadeOut = true, bool snapping = false);

    static Tween NewSequence();
    static Tween DelayedCall(float seconds, Tween::Callback callback);

    // The same controls over many; each answers how many it met.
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
    static void Clear();  // all gone, without callbacks

private:
    friend class Tween;
    static Tween Make(Object* target);
    static bool Matches(const Tween& tween, const TweenFilter& which);
    static Tween RotateBy(Transform& transform, const Vec3& end, float duration, RotateMode mode, bool local);
    template <class Control>
    static int ForEach(const TweenFilter& which, Control control);
};

}  // namespace engine
