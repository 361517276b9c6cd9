// Enlarges an element while it is pressed, and shrinks it back on release, wherever the finger is then.
#pragma once

#include "client/Common.h"
#include "engine/ui/TweenAnimation.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

class TouchDoTweenEvent : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    Ref<TweenAnimation> doTweenAnimation;
    TweenAnimationType dotweenAnimationType = TweenAnimationType::None;
    Ease downEaseType = Ease::Unset;
    float downInitValue = 1, downEndValue = 1.2f, downDuration = 0.25f;

    void DoTweenAnimationReset(Ease ease, float initValue, float endValue, float duration);
    // Returns whether the element is enlarged, or still growing or shrinking.
    bool isPressed() const {
        return doTweenAnimation && (doTweenAnimation->tween().elapsed() > 0 || doTweenAnimation->tween().isPlaying());
    }

    void Start() override;
    void OnPointerDown(PointerEventData&) override {
        if (doTweenAnimation) doTweenAnimation->PlayForward();
    }
    void OnPointerUp(PointerEventData&) override {
        if (doTweenAnimation) doTweenAnimation->PlayBackward();
    }
    void OnDisable() override {
        if (isPressed()) doTweenAnimation->tween().Rewind();  // an inactive object doesn't get OnPointerUp
    }
    void OnDestroy() override {
        if (doTweenAnimation) doTweenAnimation->Kill();
    }

    BOOST_DESCRIBE_CLASS(TouchDoTweenEvent, (Component),
                         (doTweenAnimation, dotweenAnimationType, downEaseType, downInitValue, downEndValue,
                          downDuration, DoTweenAnimationReset),
                         (), ())
};

// Marks some of an element's tweens as those that show or hide it.
class UIDOTweenAnimData : public Component {
public:
    enum class eAnimKey : uint8_t { OnShow = 0, OnHide = 1 };
    eAnimKey key = eAnimKey::OnShow;
    std::vector<Ref<TweenAnimation>> DOTweenAnimations;
    BOOST_DESCRIBE_CLASS(UIDOTweenAnimData, (Component), (key, DOTweenAnimations), (), ())
};
BOOST_DESCRIBE_ENUM(UIDOTweenAnimData::eAnimKey, OnShow, OnHide)

}  // namespace client
