#include "client/hud/notices/FightChangeTip.h"

#include "client/effects/sound/SoundManager.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"

namespace client {

static void SetActive(const auto& part, bool active) {
    if (!part) return;
    if constexpr (requires { part->sceneObject(); })
        part->sceneObject().SetActive(active);
    else
        part->SetActive(active);
}

void FightChangeTip::ShowFightChange(int64_t newValue, int64_t oldValue) {
    if (newValue == oldValue || !sceneObject().activeInHierarchy() || (newValue < oldValue && !isShowDown)) return;
    if (!std::exchange(addsUp_, true)) _curvalue = newvalue = 0;
    newvalue += newValue;
    lastValue += newValue;
    Begin();
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayEffect(soundID, false, 0, soundPriority);
}

void FightChangeTip::Begin() {
    const double steps = Rate > 0 && AniTime > Rate ? double(AniTime / Rate) : 1;
    _diff = ToInt64(std::floor(double(newvalue - _curvalue) / steps));
    _time = _interval = _delayHide = 0;
    _Starting = showValUp = clearUpVal = true;
    SetActive(Up, false);
    SetActive(Down, false);
    SetActive(DisplayFightPanel, true);
    SetActive(effectRoot, true);
    if (fightPanelTweenAnim) fightPanelTweenAnim->Pause();
    if (fightPanelCGroup) fightPanelCGroup->SetAlpha(1);
    fight->SetText(std::to_string(_curvalue));
    fight->rectTransform().SetAnchoredPosition({NumWidth * float(std::to_string(newvalue).size()), 0});
}

void FightChangeTip::Update() {
    const float step = Time::delta();
    if (_Starting) return Count(step);
    _delayHide += step;
    if (_delayHide >= m_ResetCurValueTimer) addsUp_ = false;
}

void FightChangeTip::Count(float step) {
    if (_time > AniTime) {
        _curvalue = newvalue;
        fight->SetText(std::to_string(_curvalue));
        _delayHide += step;
    } else if (_interval >= Rate) {
        _interval = 0;
        _curvalue += _diff;
        fight->SetText(std::to_string(_curvalue));
    }
    ShowGain();
    if (_delayHide >= HideDelay) {
        SetActive(effectRoot, false);
        if (fightPanelTweenAnim) fightPanelTweenAnim->Restart();
        _Starting = false;
    }
    _interval += step;
    _time += step;
}

void FightChangeTip::ShowGain() {
    constexpr float countsOn = 0.4f;  // seconds during which a further gain is added to the shown one
    if (_time >= ChangeDelay && std::exchange(showValUp, false)) {
        if (Up) Up->SetText(std::to_string(lastValue));
        SetActive(Up, lastValue > 0);
    }
    if (_time < ChangeDelay + countsOn || !clearUpVal) return;
    lastValue = 0;
    clearUpVal = false;
}

void FightChangeTip::OnDisable() {
    ResetValue();  // otherwise, the next gain would be added to this one, however much later it comes
    SetActive(DisplayFightPanel, false);
}

}  // namespace client
