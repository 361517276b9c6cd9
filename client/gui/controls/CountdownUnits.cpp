// Whether a countdown speaks of seconds, minutes, hours or days.
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/tables/Language.h"
#include "engine/core/Time.h"

namespace client {

static std::string Words(float time, float left, bool backward) {
    if (left < 100) return Language::SecondTimeString(time, backward);
    if (left < 3600) return Language::MinusTimeString(time, backward);
    if (left < 86400) return Language::HourTimeString(time, backward);
    return Language::DayTimeString(time, backward);
}

void CSGUICoolDown::SetTexts(const std::string& words) {
    if (!coolDownText) return;
    coolDownText->SetText(words);
    if (coolDownFontText) coolDownFontText->SetText(words);
}

void CSGUICoolDown::RefreshTexts() {
    if (!coolDownText) return;
    const float left = float(coolDownEnd - Time::exactUnscaledTime()), gone = coolDownDuration - left;
    const bool backward = coolDownTextStyle == CoolDownTextStyle::Backward;
    if (backward && left > 0 && left < 1) return;  // the last word stays for the last second
    const bool isOver = backward ? left <= 0 : coolDownDuration <= gone;
    const float shown = backward ? left : gone;
    SetTexts(isOver ? "" : m_GetCoolDownString ? m_GetCoolDownString(shown, backward) : Words(shown, left, backward));
}

}  // namespace client
