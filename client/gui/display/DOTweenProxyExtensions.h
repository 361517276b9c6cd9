// Starts tweens for scripts. The functions take the target, the end value and the duration in seconds;
// engine/tween/Tween.h describes the kinds of tweens.
#pragma once

#include "client/gui/display/TweenProxy.h"
#include "engine/core/Transform.h"
#include "engine/math/Color.h"

namespace engine {
// Declarations are enough here, because these types appear only as references. Code that passes
// such an object needs the full header.
class CanvasGroup;
class Graphic;
class RectTransform;
class Slider;
}  // namespace engine

namespace client {

// Has only static functions and no data, so it is never necessary to create an object of it. The
// shared pointer that a function returns is the caller's handle to the tween.
class DOTweenProxyExtensions {
public:
    using Tweener = std::shared_ptr<TweenerProxy>;
    using Sequence = std::shared_ptr<SequenceProxy>;

    // `endValue` is the position to arrive at, not a distance, and is in world space; the
    // DOLocalMove functions take it relative to the parent.
    static Tweener DOMove(Transform& target, const Vec3& endValue, float duration, bool snapping);
    static Tweener DOLocalMove(Transform& target, const Vec3& endValue, float duration, bool snapping);
    static Tweener DOLocalMoveX(Transform& target, float endValue, float duration, bool snapping);
    static Tweener DOLocalMoveY(Transform& target, float endValue, float duration, bool snapping);
    static Tweener DOLocalMoveZ(Transform& target, float endValue, float duration, bool snapping);
    // `byValue` is an offset, not a destination: (0, 5, 0) asks for a move by 5 along y, wherever
    // the target is.
    static Tweener DOBlendableMoveBy(Transform& target, const Vec3& byValue, float duration, bool snapping);
    static Tweener DOBlendableLocalMoveBy(Transform& target, const Vec3& byValue, float duration, bool snapping);
    // These two pass `mode` on to the engine, in contrast to the blendable rotations.
    static Tweener DORotate(Transform& target, const Vec3& endValue, float duration, RotateMode mode);
    static Tweener DOLocalRotate(Transform& target, const Vec3& endValue, float duration, RotateMode mode);
    // `mode` has no effect: these always turn by the full angle.
    static Tweener DOBlendableRotateBy(Transform& target, const Vec3& byValue, float duration, RotateMode mode);
    static Tweener DOBlendableLocalRotateBy(Transform& target, const Vec3& byValue, float duration, RotateMode mode);
    // Scales all three axes to the same value; use the functions below to change a single one.
    static Tweener DOScale(Transform& target, float endValue, float duration);
    static Tweener DOScaleX(Transform& target, float endValue, float duration);
    static Tweener DOScaleY(Transform& target, float endValue, float duration);
    static Tweener DOScaleZ(Transform& target, float endValue, float duration);
    // `byValue` is a change of the scale for each axis, not the scale to arrive at.
    static Tweener DOBlendableScaleBy(Transform& target, const Vec3& byValue, float duration);
    // `up` may be empty, in which case Vec3::up is used.
    static Tweener DOLookAt(Transform& target, const Vec3& towards, float duration, AxisConstraint axisConstraint,
                            const std::optional<Vec3>& up);
    // The two jumps are the only functions here that return a SequenceProxy, so a caller can't
    // store their result as a Tweener.
    static Sequence DOJump(Transform& target, const Vec3& endValue, float jumpPower, int numJumps, float duration,
                           bool snapping);
    static Sequence DOLocalJump(Transform& target, const Vec3& endValue, float jumpPower, int numJumps, float duration,
                                bool snapping);
    // Mind the order of the arguments: `duration` comes before `strength`, and `snapping` before
    // `fadeOut`. The local position is what shakes.
    static Tweener DOShakePosition(Transform& target, float duration, float strength, int vibrato, float randomness,
                                   bool snapping, bool fadeOut);
    static Tweener DOShakeRotation(Transform& target, float duration, float strength, int vibrato, float randomness,
                                   bool fadeOut);
    static Tweener DOShakeScale(Transform& target, float duration, float strength, int vibrato, float randomness,
                                bool fadeOut);
    // Here the vector comes before the duration, the reverse of the shakes. It works on the local
    // position too.
    static Tweener DOPunchPosition(Transform& target, const Vec3& punch, float duration, int vibrato, float elasticity,
                                   bool snapping);
    static Tweener DOPunchRotation(Transform& target, const Vec3& punch, float duration, int vibrato, float elasticity);
    static Tweener DOPunchScale(Transform& target, const Vec3& punch, float duration, int vibrato, float elasticity);

    static Tweener DOColor(Graphic& target, const Color& endValue, float duration);
    // Overloaded by the type of the target, which is why the class description below has to name
    // each version by its signature.
    static Tweener DOFade(Graphic& target, float endValue, float duration);
    static Tweener DOFade(CanvasGroup& target, float endValue, float duration);
    static Tweener DOValue(Slider& target, float endValue, float duration, bool snapping);
    // The end value is an anchored position, so it depends on the anchors of the rectangle, unlike
    // the world position of DOMove.
    static Tweener DOAnchorPos(RectTransform& target, const Vec2& endValue, float duration, bool snapping);
    static Tweener DOAnchorPosX(RectTransform& target, float endValue, float duration, bool snapping);
    static Tweener DOAnchorPosY(RectTransform& target, float endValue, float duration, bool snapping);
    static Tweener DOSizeDelta(RectTransform& target, const Vec2& endValue, float duration, bool snapping);

    // These control all tweens of a component. Each returns the number of tweens that it found.
    static int DOPlay(Component& target) { return Tweens::PlayAll({.target = &target}); }
    // The filter holds just the address of the component that was passed, so the caller should
    // pass the one on which the tweens were started.
    static int DOPlayForward(Component& target) { return Tweens::PlayForwardAll({.target = &target}); }
    static int DOPlayBackwards(Component& target) { return Tweens::PlayBackwardAll({.target = &target}); }
    static int DOPause(Component& target) { return Tweens::PauseAll({.target = &target}); }
    // `includeDelay` is handed to the engine unchanged, as in DORewind.
    static int DORestart(Component& target, bool includeDelay) {
        return Tweens::RestartAll({.target = &target}, includeDelay);
    }
    // As usual in DOTween, `complete` decides whether the tweens jump to their end before they are
    // removed or leave the target where it is.
    static int DOKill(Component& target, bool complete) { return Tweens::KillAll({.target = &target}, complete); }
    // Accepts only a Transform, whereas the other controls take any component, so a Graphic or a
    // Slider can't be passed here.
    static int DORewind(Transform& target, bool includeDelay) {
        return Tweens::RewindAll({.target = &target}, includeDelay);
    }

    // A function that is added to the class must be listed here as well to be part of its
    // description. The casts pick one DOFade each; the bare name would be ambiguous.
    BOOST_DESCRIBE_CLASS(DOTweenProxyExtensions, (),
                         (DOMove, DOLocalMove, DOLocalMoveX, DOLocalMoveY, DOLocalMoveZ, DOBlendableMoveBy,
                          DOBlendableLocalMoveBy, DORotate, DOLocalRotate, DOBlendableRotateBy,
                          DOBlendableLocalRotateBy, DOScale, DOScaleX, DOScaleY, DOScaleZ, DOBlendableScaleBy, DOLookAt,
                          DOJump, DOLocalJump, DOShakePosition, DOShakeRotation, DOShakeScale, DOPunchPosition,
                          DOPunchRotation, DOPunchScale, DOColor, (Tweener(Graphic&, float, float))DOFade,
                          (Tweener(CanvasGroup&, float, float))DOFade, DOValue, DOAnchorPos, DOAnchorPosX, DOAnchorPosY,
                          DOSizeDelta, DOPlay, DOPlayForward, DOPlayBackwards, DOPause, DORestart, DOKill, DORewind),
                         (), ())
};

}  // namespace client
