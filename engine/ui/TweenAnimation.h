// A tween saved on a template, for whoever finds it by its id.
//
//     for (TweenAnimation* each : window.GetComponentsInChildren<TweenAnimation>())
//         if (each->id == "open") each->PlayForward();
//
// The fields count when the tween is built: by its first control, or by Build, which ends the old one.
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/tween/Tween.h"

namespace engine {

// What moves. Colours and fades: of the object's graphic, a fade also of its canvas group.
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
    bool autoPlay = true;  // with the object's first frame
    bool autoKill = false;
    float delay = 0, duration = 1;
    Ease easeType = Ease::OutQuad;
    int loops = 1;
    LoopType loopType = LoopType::Restart;
    std::optional<Vec3> startValue;  // none: where it is
    Vec3 endValue;                   // a fade's alpha is x; punches and shakes: how far
    Color endColor = Color::white;
    bool isFrom = false, isRelative = false;
    int vibrato = 10;
    float elasticity = 1, randomness = 90;
    bool leavesHidden = false;  // a scale: who hides the thing by its size isn't undone. For whoever plays it

    // One number for all axes.
    void SetValues(float start, float end) {
        startValue = Vec3::one * start;
        endValue = Vec3::one * end;
    }

    const Tween& tween() const { return tween_; }
    void Build();  // anew, at rest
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
