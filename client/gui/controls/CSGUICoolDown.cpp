#include "client/gui/controls/CSGUICoolDown.h"

#include "client/tables/Language.h"
#include "engine/core/Time.h"

namespace client {

void CSGUICoolDown::SetCoolDown(float src, float duration) {
    if (coolDownImage) coolDownImage->SetEnabled(true);
    SetFill(src);
    coolDownDuration = duration;
    coolDownEnd = Time::exactUnscaledTime() + duration * (1 - src);
    isRunning_ = true;
    if (coolDownImage) RefreshTexts();
}

void CSGUICoolDown::Update() {
    if (!isRunning_ && !IsCoolingDown()) return;  // scripts may also start it by its fields
    const float left = float(coolDownEnd - Time::exactUnscaledTime());
    if (!(left > 0 && coolDownDuration > 0)) return End();
    SetFill(std::min(left / coolDownDuration, 1.0f));
    RefreshTexts();
}

// Ends the cool-down and notifies the listeners. The delegate and the id are copied: a listener may start the next
// cool-down or destroy this component.
void CSGUICoolDown::End() {
    Reset();
    if (isDoPunchScale) m_CoolDownEndTween = Punch(transform());
    const EndDelegate tell = onCoolDownEndDelegate;
    const std::string id = coolDownID;
    onCoolDownEnd.Invoke();
    if (tell) tell(id);
}

Tween CSGUICoolDown::Punch(Transform& button) {
    if (button.localScale() == Vec3::zero) return {};  // the button is hidden by its scale
    return Tweens::Punch(button, Tweens::Channel::LocalScale, {0.2f, 0.2f, 1}, 0.5f, 2, 0.5f);
}

void CSGUICoolDown::Reset() {
    isRunning_ = false;
    coolDownDuration = 0;
    SetFill(0);
    SetTexts("");
    // completes the tween, so that the button doesn't keep a scale from the middle of it
    std::exchange(m_CoolDownEndTween, {}).Kill(true);
}

void CSGUICoolDown::SetFill(float share) {
    if (coolDownImage) coolDownImage->SetFillAmount(share);
}

// ---- text, in seconds, minutes, hours or days, depending on the remaining time

static std::string Words(float time, float left, bool backward) {
    if (left < 100) return Language::SecondTimeString(time, backward);
    if (left < 3600) return Language::MinusTimeString(time, backward);
    if (left < 86400) return Language::HourTimeString(time, backward);
    return Language::DayTimeString(time, backward);
}

void CSGUICoolDown::RefreshTexts() {
    if (!coolDownText) return;
    const float left = float(coolDownEnd - Time::exactUnscaledTime()), gone = coolDownDuration - left;
    const bool backward = coolDownTextStyle == CoolDownTextStyle::Backward;
    if (backward && left > 0 && left < 1) return;  // keeps the present text during the last second
    const bool isOver = backward ? left <= 0 : coolDownDuration <= gone;
    const float shown = backward ? left : gone;
    SetTexts(isOver ? "" : m_GetCoolDownString ? m_GetCoolDownString(shown, backward) : Words(shown, left, backward));
}

void CSGUICoolDown::SetTexts(const std::string& words) {
    if (!coolDownText) return;
    coolDownText->SetText(words);
    if (coolDownFontText) coolDownFontText->SetText(words);
}

}  // namespace client
