#include "client/gui/controls/CSGUICoolDown.h"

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
    if (!isRunning_) return;
    const float left = float(coolDownEnd - Time::exactUnscaledTime());
    if (!(left > 0 && coolDownDuration > 0)) return End();
    SetFill(std::min(left / coolDownDuration, 1.0f));
    RefreshTexts();
}

// Whoever hears of it may begin the next one, or end the control.
void CSGUICoolDown::End() {
    Reset();
    if (isDoPunchScale)
        m_CoolDownEndTween = Tweens::Punch(transform(), Tweens::Channel::LocalScale, {0.2f, 0.2f, 1}, 0.5f, 2, 0.5f);
    const EndDelegate tell = onCoolDownEndDelegate;
    const std::string id = coolDownID;
    onCoolDownEnd.Invoke();
    if (tell) tell(id);
}

void CSGUICoolDown::Reset() {
    isRunning_ = false;
    coolDownDuration = 0;
    SetFill(0);
    SetTexts("");
    std::exchange(m_CoolDownEndTween, {}).Kill(true);  // half-way it would leave another size behind
}

void CSGUICoolDown::SetFill(float share) {
    if (coolDownImage) coolDownImage->SetFillAmount(share);
}

}  // namespace client
