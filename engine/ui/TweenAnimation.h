// A tween whose settings are saved in a template. Other code finds it by its id.
//
//     for (TweenAnimation* each : window.GetComponentsInChildren<TweenAnimation>())
//         if (each->id == "open") each->PlayForward();
//
// The fields are read when the tween is created: by the first control function, or by Build, which replaces the old
// tween.
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/tween/Tween.h"

namespace engine {

// What is animated. Color applies to the object's graphic, Fade to its CanvasGroup or, if it has none, to its graphic.
enum class TweenAnimationType {
    None,
    Move,
    LocalMove,
    Rotate,
    LocalRotate,
    Scale,
    Color,
    Fade,
    AnchoredPosition,
    SizeDelta,
    PunchPosition,
    PunchRotation,
    PunchScale,
    ShakePosition,
    ShakeRotation,
    ShakeScale
};
BOOST_DESCRIBE_ENUM(TweenAnimationType, None, Move, LocalMove, Rotate, LocalRotate, Scale, Color, Fade,
                    AnchoredPosition, SizeDelta, PunchPosition, PunchRotation, PunchScale, ShakePosition, ShakeRotation,
                    ShakeScale)

class TweenAnimation : public Component {
public:
    std::string id;
    TweenAnimationType animationType = TweenAnimationType::None;
    bool autoPlay = true;  // starts in the object's first frame
    bool autoKill = false;
    float delay = 0, duration = 1;
    Ease easeType = Ease::OutQuad;
    int loops = 1;
    LoopType loopType = LoopType::Restart;
    std::optional<Vec3> startValue;  // empty: the current value
    Vec3 endValue;                   // for Fade, x is the alpha; for punches and shakes, the strength
    Color endColor = Color::white;
    bool isFrom = false, isRelative = false;
    int vibrato = 10;
    float elasticity = 1, randomness = 90;
    // For Scale: an object that is hidden by a scale of 0 stays hidden. Not saved, but set by the code that plays it.
    bool leavesHidden = false;

    // Sets the start and the end value, each with the same number for all axes.
    void SetValues(float start, float end) {
        startValue = Vec3::one * start;
        endValue = Vec3::one * end;
    }

    const Tween& tween() const { return tween_; }
    void Build();  // creates the tween again, without starting it
    void Play() { Ready().Play(); }
    void PlayForward() { Ready().PlayForward(); }
    void PlayBackward() { Ready().PlayBackward(); }
    void Pause() { tween_.Pause(); }
    void Rewind() { Ready().Rewind(); }
    void Restart() { Ready().Restart(); }
    void Kill() { tween_.Kill(); }

    void Start() override;
    void OnDestroy() override { Kill(); }

    BOOST_DESCRIBE_CLASS(TweenAnimation, (Component),
                         (id, animationType, autoPlay, autoKill, delay, duration, easeType, loops, loopType, startValue,
                          endValue, endColor, isFrom, isRelative, vibrato, elasticity, randomness, SetValues, Build,
                          Play, PlayForward, PlayBackward, Pause, Rewind, Restart, Kill),
                         (), ())

private:
    const Tween& Ready();
    Tween Make();

    Tween tween_;
};

}  // namespace engine
