/*
 * Turns the saved fields into a tween on the same object. The play, rewind and restart functions
 * go through Ready, which calls Make once, applies the common settings and keeps the paused
 * result. Later changes of the fields have no effect until Build kills that tween and prepares
 * another.
 */
#include "engine/ui/TweenAnimation.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InterfaceTweens.h"

namespace engine {

void TweenAnimation::Start() {
    // Playing the type None would only log the warning in Ready, as Make returns an empty tween
    // for it.
    if (autoPlay && animationType != TweenAnimationType::None) Play();
}

void TweenAnimation::Build() {
    // Ready returns an existing tween unchanged, so the old one has to go first.
    Kill();
    Ready().Pause();
}

const Tween& TweenAnimation::Ready() {
    if (tween_) return tween_;
    tween_ = Make();
    // The tween stays empty, so the next control call tries again and finds a component that was
    // added in the meantime.
    if (!tween_) {
        LogWarning("{}: the object has no component that the tween \"{}\" could animate", Describe(), id);
        return tween_;
    }
    if (startValue) {
        // A start value has only three numbers. A color takes its alpha from the end color, so
        // that the alpha doesn't change along the way.
        const float alpha = animationType == TweenAnimationType::Color ? endColor.a : 0;
        tween_.SetStart({startValue->x, startValue->y, startValue->z, alpha});
    }
    // The relative flag goes to the tween through exactly one of these calls.
    if (isFrom)
        tween_.From(isRelative);
    else
        tween_.SetRelative(isRelative);
    tween_.SetDelay(delay).SetLoops(loops, loopType).SetAutoKill(autoKill);
    if (!id.empty()) tween_.SetId(id);
    // Creating the tween must not start it: Build and Rewind need it at rest, and the play
    // functions start it themselves.
    tween_.Pause();
    return tween_;
}

// Creates the tween from the fields. Returns an empty one if the object has no component of the kind to animate.
Tween TweenAnimation::Make() {
    using enum TweenAnimationType;
    using Channel = Tweens::Channel;
    Transform& node = transform();
    // Null for an object with a plain Transform; AnchoredPosition and SizeDelta then give an empty
    // tween.
    auto* rect = dynamic_cast<RectTransform*>(&node);
    auto* graphic = GetComponent<Graphic>();
    // The ease type applies only to tweens made through this helper. Punches and shakes ignore it
    // and are shaped by vibrato and by elasticity or randomness.
    auto eased = [this](Tween tween) { return tween.SetEase(easeType); };
    auto punch = [&](Channel channel) { return Tweens::Punch(node, channel, endValue, duration, vibrato, elasticity); };
    auto shake = [&](Channel channel) { return Tweens::Shake(node, channel, endValue, duration, vibrato, randomness); };
    switch (animationType) {
        case None:
            return {};
        case Move:
            return eased(Tweens::Move(node, endValue, duration));
        case LocalMove:
            return eased(Tweens::MoveLocal(node, endValue, duration));
        case Rotate:
            return eased(Tweens::Rotate(node, endValue, duration));
        case LocalRotate:
            return eased(Tweens::RotateLocal(node, endValue, duration));
        case Scale:
            return eased(leavesHidden ? InterfaceTweens::ScaleShown(node, endValue, duration)
                                      : Tweens::Scale(node, endValue, duration));
        case Color:
            return graphic ? eased(InterfaceTweens::Colorize(*graphic, endColor, duration)) : Tween();
        case Fade:
            // The group takes precedence, even if the object also has a graphic.
            if (auto* group = GetComponent<CanvasGroup>())
                return eased(InterfaceTweens::Fade(*group, endValue.x, duration));
            return graphic ? eased(InterfaceTweens::Fade(*graphic, endValue.x, duration)) : Tween();
        case AnchoredPosition:
            return rect ? eased(InterfaceTweens::MoveAnchored(*rect, endValue.xy(), duration)) : Tween();
        case SizeDelta:
            return rect ? eased(InterfaceTweens::Resize(*rect, endValue.xy(), duration)) : Tween();
        case PunchPosition:
            return punch(Channel::LocalPosition);
        case PunchRotation:
            return punch(Channel::LocalRotation);
        case PunchScale:
            return punch(Channel::LocalScale);
        case ShakePosition:
            return shake(Channel::LocalPosition);
        case ShakeRotation:
            return shake(Channel::LocalRotation);
        case ShakeScale:
            return shake(Channel::LocalScale);
    }
    // Reached only if the field holds a number outside the enumeration; it is then treated like
    // None.
    return {};
}

}  // namespace engine
