// The countdown on a skill button, and its end. Remaining seconds are rounded up, so that half a second shows as 1,
// unless the slot rounds down.
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/script_api/ui/CSUISkillSlot.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/text/Format.h"

namespace client {

void CSUISkillSlot::Fill(float share) {
    if (CDImage) CDImage->SetFillAmount(share);
}

void CSUISkillSlot::SetCoolDown(float duration) {
    if (CDImage) CDImage->sceneObject().SetActive(true);
    fCDStart = fCoolDownCurrent = float(Time::realTime());
    fCoolDownMax = duration;
    fCDEnd = fCDStart + duration;
    UpdateCDText();
    if (duration > 0) return;
    Fill(0);
    onCoolDownEnd.Invoke();  // last, since a listener may start the next cooldown
}

void CSUISkillSlot::SetCoolDownEX(float src, float target, float duration) {
    fCoolDownCurrent = float(Time::realTime());
    fCoolDownMax = duration;
    fCDStart = src;
    fCDEnd = duration > 0 ? target : fCoolDownCurrent;
    UpdateCDText();
    if (duration > 0) return;
    Fill(src);
    if (src == 0) onCoolDownEnd.Invoke();
}

void CSUISkillSlot::Update() {
    if (mTrackingCreature->IsVaild()) {
        const bool gray = IsSkillUsable() != Usable;
        if (gray != std::exchange(mIconGrayFlag, gray)) GrayScale(gray);
    }
    if (!IsCoolingDown()) return;
    fCoolDownCurrent = float(Time::realTime());
    const float progress = (fCoolDownCurrent - fCDStart) / fCoolDownMax;
    if (progress > 1) return EndCoolDown();
    Fill(1 - progress);
    UpdateCDText();
}

void CSUISkillSlot::EndCoolDown() {
    Fill(0);
    fCoolDownMax = 0;
    UpdateCDText();
    m_CDEndTween.Kill(true);  // restores the original size first
    m_CDEndTween = CSGUICoolDown::Punch(transform());
    onCoolDownEnd.Invoke();
}

void CSUISkillSlot::UpdateCDText() {
    const float remaining = fCDEnd - fCoolDownCurrent;
    if (remaining <= 0.0001f) return SetCDText("");
    constexpr float blur = 0.01f;  // seconds by which the clock may be inaccurate after some hours
    const int seconds = ToInt(useFloorToInt ? std::floor(remaining + blur) : std::ceil(remaining - blur));
    if (seconds != 0) SetCDText(FormatText(stringFormat, seconds));
}

}  // namespace client
