// A transition with one movement for the entry and one for the exit:
//
//     "TweenUITransition": {"EntryTweenType": "eMove", "EntryTweenValue": [0, -800, 0], "ExitTweenType": "eFadeGroup"}
//
// This element moves up to its place in the template, and fades out at the exit. The next entry makes it visible again.
#pragma once

#include "client/ui/transitions/UITransition.h"
#include "client/ui/transitions/tweens/UIElementTweens.h"

namespace client {

class TweenUITransition : public UITransition {
public:
    eTweenType EntryTweenType = eTweenType::eNone;
    Ease EntryTweenEase = Ease::OutQuad;
    float EntryTweenDuration = 0.5f, EntryTweenDelay = 0;
    Vec3 EntryTweenValue;  // start value
    eTweenType ExitTweenType = eTweenType::eNone;
    Ease ExitTweenEase = Ease::OutQuad;
    float ExitTweenDuration = 0.5f, ExitTweenDelay = 0;
    Vec3 ExitTweenValue;  // end value

    void Init();
    void EntryTransition() override;
    void ExitTransition() override;
    void StopTransition() override;  // stops the movement and leaves the element where it is
    void MoveHome(const Vec2& by, const Vec2& grown) override;

    void Awake() override { Init(); }
    void OnDestroy() override { StopTransition(); }

    BOOST_DESCRIBE_CLASS(TweenUITransition, (UITransition),
                         (EntryTweenType, EntryTweenEase, EntryTweenDuration, EntryTweenDelay, EntryTweenValue,
                          ExitTweenType, ExitTweenEase, ExitTweenDuration, ExitTweenDelay, ExitTweenValue),
                         (), ())

private:
    std::optional<UIElementTweens> element_;
    // home_: value at the end of the entry; beforeExit_: value before the exit, restored by the next entry
    Vec3 home_, beforeExit_;
    bool hasLeft_ = false;
    Tween entry_, exit_;
};

}  // namespace client
