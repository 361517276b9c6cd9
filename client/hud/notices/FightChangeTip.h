// How a combat power grows: a number that counts up to its new value, with the gain beside it. Gains that follow each
// other soon add up.
//
//     tip.ShowFightChange(1200, 1000);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TweenAnimation.h"
#include "engine/ui/text/Text.h"

namespace client {

class FightChangeTip : public Component {
public:
    Ref<Text> fight, Up, Down;  // the number and the gain; losses have no text of their own
    Ref<SceneObject> DisplayFightPanel, effectRoot;
    Ref<TweenAnimation> fightPanelTweenAnim;  // how the panel leaves
    Ref<CanvasGroup> fightPanelCGroup;
    float AniTime = 0.5f, Rate = 0.1f;  // it counts so long, in steps of so long
    float HideDelay = 1, ChangeDelay = 0.5f;
    bool isShowDown = false;
    float NumWidth = 18;  // of a digit
    float m_ResetCurValueTimer = 1.5f;
    int soundID = 48, soundPriority = std::numeric_limits<int>::max();

    // Nothing while its object is off.
    void ShowFightChange(int64_t newValue, int64_t oldValue);
    void ResetValue() { _curvalue = lastValue = 0; }

    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(FightChangeTip, (Component),
                         (fight, Up, Down, DisplayFightPanel, effectRoot, fightPanelTweenAnim, fightPanelCGroup,
                          AniTime, Rate, HideDelay, ChangeDelay, isShowDown, NumWidth, m_ResetCurValueTimer, soundID,
                          soundPriority, ShowFightChange, ResetValue),
                         (), ())

private:
    void Begin();
    void Count(float step);
    void ShowGain();

    int64_t newvalue = 0, lastValue = 0, _curvalue = 0, _diff = 0;  // _curvalue 0: nothing to go on with
    float _time = 0, _interval = 0, _delayHide = 0;
    bool _Starting = false, showValUp = false, clearUpVal = false;
};

}  // namespace client
