// Shows a change of the combat power: a number that counts up to its new value, with the gain beside it. Gains in quick
// succession are added up.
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
    Ref<Text> fight, Up, Down;  // the combat power, its gain, and a text that stays hidden
    Ref<SceneObject> DisplayFightPanel, effectRoot;
    Ref<TweenAnimation> fightPanelTweenAnim;  // plays when the panel disappears
    Ref<CanvasGroup> fightPanelCGroup;
    float AniTime = 0.5f, Rate = 0.1f;  // duration of the count and of each of its steps, in seconds
    float HideDelay = 1, ChangeDelay = 0.5f;
    bool isShowDown = false;
    float NumWidth = 18;  // width of a digit
    float m_ResetCurValueTimer = 1.5f;
    int soundID = 48, soundPriority = std::numeric_limits<int>::max();

    // Counts up from 0 to `newValue`; shortly after an earlier call, adds `newValue` to the number that is shown.
    // `oldValue` only tells a gain from a loss: losses are ignored unless isShowDown is set. Does nothing while the
    // object is inactive.
    void ShowFightChange(int64_t newValue, int64_t oldValue);
    void ResetValue() {
        addsUp_ = false;
        lastValue = 0;
    }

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

    // the number at the end of the count, the gain beside it, the number shown, and the step by which it rises
    int64_t newvalue = 0, lastValue = 0, _curvalue = 0, _diff = 0;
    bool addsUp_ = false;  // the next gain is added to the number; until some time after the count has ended
    float _time = 0, _interval = 0, _delayHide = 0;
    bool _Starting = false, showValUp = false, clearUpVal = false;
};

}  // namespace client
