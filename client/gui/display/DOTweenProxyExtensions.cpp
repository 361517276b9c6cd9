/*
 * Turns each script call into one call of the engine's tween factories and wraps the resulting
 * tween in a shared proxy, which is all the script gets back. Ordinary tweens pass through
 * Proxy(), the shakes by way of the Shake() helper, while the two jumps are wrapped in a
 * SequenceProxy. World and local variants, and variants for single axes, differ only in the engine
 * function, a flag or an axis index that they pass. Nothing is stored here, so the calls need no
 * particular order.
 */
#include "client/gui/display/DOTweenProxyExtensions.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/ui/controls/Slider.h"

namespace client {

using My = DOTweenProxyExtensions;
using Channel = Tweens::Channel;

// Every function here that returns a Tweener ends in this call, so a change to the wrapping
// belongs here. The jumps don't use it, since they return another proxy type.
static My::Tweener Proxy(const Tween& tween) {
    return TweenerProxy::New(tween);
}

// ---- positions

My::Tweener My::DOMove(Transform& target, const Vec3& endValue, float duration, bool snapping) {
    return Proxy(Tweens::Move(target, endValue, duration, snapping));
}
My::Tweener My::DOLocalMove(Transform& target, const Vec3& endValue, float duration, bool snapping) {
    return Proxy(Tweens::MoveLocal(target, endValue, duration, snapping));
}
// The axis is passed as an index: 0 for x here, 1 for y and 2 for z in the two functions below.
My::Tweener My::DOLocalMoveX(Transform& target, float endValue, float duration, bool snapping) {
    return Proxy(Tweens::MoveLocalAxis(target, 0, endValue, duration, snapping));
}
My::Tweener My::DOLocalMoveY(Transform& target, float endValue, float duration, bool snapping) {
    return Proxy(Tweens::MoveLocalAxis(target, 1, endValue, duration, snapping));
}
My::Tweener My::DOLocalMoveZ(Transform& target, float endValue, float duration, bool snapping) {
    return Proxy(Tweens::MoveLocalAxis(target, 2, endValue, duration, snapping));
}
// The flag before `snapping` selects the space: false for world, true in the local variant below.
// Both flags are bool, so swapping them would still compile.
My::Tweener My::DOBlendableMoveBy(Transform& target, const Vec3& byValue, float duration, bool snapping) {
    return Proxy(Tweens::BlendMove(target, byValue, duration, false, snapping));
}
My::Tweener My::DOBlendableLocalMoveBy(Transform& target, const Vec3& byValue, float duration, bool snapping) {
    return Proxy(Tweens::BlendMove(target, byValue, duration, true, snapping));
}
// As with the blendable moves, the flag before `snapping` selects the space: false here, true for
// DOLocalJump.
My::Sequence My::DOJump(Transform& target, const Vec3& endValue, float jumpPower, int numJumps, float duration,
                        bool snapping) {
    return SequenceProxy::New(Tweens::Jump(target, endValue, jumpPower, numJumps, duration, false, snapping));
}
My::Sequence My::DOLocalJump(Transform& target, const Vec3& endValue, float jumpPower, int numJumps, float duration,
                             bool snapping) {
    return SequenceProxy::New(Tweens::Jump(target, endValue, jumpPower, numJumps, duration, true, snapping));
}

// ---- rotations and sizes

My::Tweener My::DORotate(Transform& target, const Vec3& endValue, float duration, RotateMode mode) {
    return Proxy(Tweens::Rotate(target, endValue, duration, mode));
}
My::Tweener My::DOLocalRotate(Transform& target, const Vec3& endValue, float duration, RotateMode mode) {
    return Proxy(Tweens::RotateLocal(target, endValue, duration, mode));
}
// BlendRotate is given only the space, again as a flag: false for world here, true in the local
// variant.
My::Tweener My::DOBlendableRotateBy(Transform& target, const Vec3& byValue, float duration, RotateMode) {
    return Proxy(Tweens::BlendRotate(target, byValue, duration, false));
}
My::Tweener My::DOBlendableLocalRotateBy(Transform& target, const Vec3& byValue, float duration, RotateMode) {
    return Proxy(Tweens::BlendRotate(target, byValue, duration, true));
}
My::Tweener My::DOLookAt(Transform& target, const Vec3& towards, float duration, AxisConstraint axisConstraint,
                         const std::optional<Vec3>& up) {
    // Vec3::up stands in if the caller gives no up vector, so LookAt receives one in either case.
    return Proxy(Tweens::LookAt(target, towards, duration, axisConstraint, up.value_or(Vec3::up)));
}
// One number sets all three axes: an end value of 1.5 becomes (1.5, 1.5, 1.5), so a target with
// uneven proportions ends up with equal ones.
My::Tweener My::DOScale(Transform& target, float endValue, float duration) {
    return Proxy(Tweens::Scale(target, Vec3::one * endValue, duration));
}
My::Tweener My::DOScaleX(Transform& target, float endValue, float duration) {
    return Proxy(Tweens::ScaleAxis(target, 0, endValue, duration));
}
My::Tweener My::DOScaleY(Transform& target, float endValue, float duration) {
    return Proxy(Tweens::ScaleAxis(target, 1, endValue, duration));
}
My::Tweener My::DOScaleZ(Transform& target, float endValue, float duration) {
    return Proxy(Tweens::ScaleAxis(target, 2, endValue, duration));
}
// Takes a vector, unlike DOScale, so the axes can change by different amounts.
My::Tweener My::DOBlendableScaleBy(Transform& target, const Vec3& byValue, float duration) {
    return Proxy(Tweens::BlendScale(target, byValue, duration));
}

// ---- shakes and punches

static My::Tweener Shake(Transform& target, Channel channel, float duration, float strength, int vibrato,
                         float randomness, bool fadeOut, bool snapping = false) {
    // The strength applies equally to the three axes: 3 becomes (3, 3, 3). The engine expects it
    // before the duration, while the functions below take the duration first.
    return Proxy(
        Tweens::Shake(target, channel, Vec3::one * strength, duration, vibrato, randomness, fadeOut, snapping));
}
My::Tweener My::DOShakePosition(Transform& target, float duration, float strength, int vibrato, float randomness,
                                bool snapping, bool fadeOut) {
    // The two flags change places here: callers pass `snapping` before `fadeOut`, but Shake()
    // takes `fadeOut` first. Both are bool, so the compiler wouldn't notice a mix-up.
    return Shake(target, Channel::LocalPosition, duration, strength, vibrato, randomness, fadeOut, snapping);
}
My::Tweener My::DOShakeRotation(Transform& target, float duration, float strength, int vibrato, float randomness,
                                bool fadeOut) {
    // Leaves out `snapping`, which is then false; the same goes for the scale.
    return Shake(target, Channel::LocalRotation, duration, strength, vibrato, randomness, fadeOut);
}
My::Tweener My::DOShakeScale(Transform& target, float duration, float strength, int vibrato, float randomness,
                             bool fadeOut) {
    return Shake(target, Channel::LocalScale, duration, strength, vibrato, randomness, fadeOut);
}
// The caller gives a whole vector, so a punch has a direction, whereas a shake has one strength
// for all axes. Like DOShakePosition it works on the local position, even though the name doesn't
// say so.
My::Tweener My::DOPunchPosition(Transform& target, const Vec3& punch, float duration, int vibrato, float elasticity,
                                bool snapping) {
    return Proxy(Tweens::Punch(target, Channel::LocalPosition, punch, duration, vibrato, elasticity, snapping));
}
My::Tweener My::DOPunchRotation(Transform& target, const Vec3& punch, float duration, int vibrato, float elasticity) {
    // No `snapping` is passed for rotation and scale, so the engine's own default applies.
    return Proxy(Tweens::Punch(target, Channel::LocalRotation, punch, duration, vibrato, elasticity));
}
My::Tweener My::DOPunchScale(Transform& target, const Vec3& punch, float duration, int vibrato, float elasticity) {
    return Proxy(Tweens::Punch(target, Channel::LocalScale, punch, duration, vibrato, elasticity));
}

// ---- graphics, sliders and rectangles of the interface

My::Tweener My::DOColor(Graphic& target, const Color& endValue, float duration) {
    return Proxy(InterfaceTweens::Colorize(target, endValue, duration));
}
My::Tweener My::DOFade(Graphic& target, float endValue, float duration) {
    return Proxy(InterfaceTweens::Fade(target, endValue, duration));
}
// The body equals that of the version for a Graphic; the type of the target alone decides which
// engine overload runs.
My::Tweener My::DOFade(CanvasGroup& target, float endValue, float duration) {
    return Proxy(InterfaceTweens::Fade(target, endValue, duration));
}
My::Tweener My::DOValue(Slider& target, float endValue, float duration, bool snapping) {
    return Proxy(InterfaceTweens::Slide(target, endValue, duration, snapping));
}
My::Tweener My::DOAnchorPos(RectTransform& target, const Vec2& endValue, float duration, bool snapping) {
    return Proxy(InterfaceTweens::MoveAnchored(target, endValue, duration, snapping));
}
// The axis index works as in DOLocalMoveX, but an anchored position is a Vec2, so only 0 and 1
// occur.
My::Tweener My::DOAnchorPosX(RectTransform& target, float endValue, float duration, bool snapping) {
    return Proxy(InterfaceTweens::MoveAnchoredAxis(target, 0, endValue, duration, snapping));
}
My::Tweener My::DOAnchorPosY(RectTransform& target, float endValue, float duration, bool snapping) {
    return Proxy(InterfaceTweens::MoveAnchoredAxis(target, 1, endValue, duration, snapping));
}
My::Tweener My::DOSizeDelta(RectTransform& target, const Vec2& endValue, float duration, bool snapping) {
    return Proxy(InterfaceTweens::Resize(target, endValue, duration, snapping));
}

}  // namespace client
