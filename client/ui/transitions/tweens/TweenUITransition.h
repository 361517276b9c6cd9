// One movement in and one out, told by its own fields:
//
//     "TweenUITransition": {"EntryTweenType": "eMove", "EntryTweenValue": [0, -800, 0], "ExitTweenType": "eFadeGroup"}
//
// comes from below to where its template has it, and fades away; next time it is as visible as the first.
#pragma once

#include "client/ui/transitions/UITransition.h"
#include "client/ui/transitions/tweens/UIElementTweens.h"

namespace client {

class TweenUITransition : public UITransition {
public:
    eTweenType EntryTweenType = eTweenType::eNone;
    Ease EntryTweenEase = Ease::OutQuad;
    float EntryTweenDuration = 0.5f, EntryTweenDelay = 0;
    Vec3 EntryTweenValue;  // where it comes from
    eTweenType ExitTweenType = eTweenType::eNone;
    Ease ExitTweenEase = Ease::OutQuad;
    float ExitTweenDuration = 0.5f, ExitTweenDelay = 0;
    Vec3 ExitTweenValue;  // where it goes

    void Init();
    void EntryTransition() override;
    void ExitTransition() override;
    void StopTransition() override;  // as far as it came
    void MoveHome(const Vec2& by, const Vec2& grown) override;

    void Awake() override { Init(); }
    void OnDestroy() override { StopTransition(); }

    BOOST_DESCRIBE_CLASS(TweenUITransition, (UITransition),
                         (EntryTweenType, EntryTweenEase, EntryTweenDuration, EntryTweenDelay, EntryTweenValue,
                          ExitTweenType, ExitTweenEase, ExitTweenDuration, ExitTweenDelay, ExitTweenValue),
                         (), ())

private:
    std::optional<UIElementTweens> element_;
    Vec3 home_, beforeExit_;  // what the entry ends at, and what the exit takes away
    bool hasLeft_ = false;
    Tween entry_, exit_;
};

}  // namespace client
