#include "client/script_api/ui/CSUISkillSlot.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/text/Format.h"
#include "engine/tween/Tween.h"

namespace client {

static void Show(Component* part, bool visible) {
    if (part) part->sceneObject().SetActive(visible);
}
static void Write(Graphic* graphic, const std::string& text) {
    if (auto* any = dynamic_cast<AnyText*>(graphic)) any->SetText(text);
}

void CSUISkillSlot::Start() {
    Fill(0);
}
void CSUISkillSlot::Fill(float share) {
    if (CDImage) CDImage->SetFillAmount(share);
}

// ---- the cool-down

void CSUISkillSlot::SetCoolDown(float duration) {
    Show(CDImage.get(), true);
    fCDStart = fCoolDownCurrent = float(Time::realTime());
    fCoolDownMax = duration;
    fCDEnd = fCDStart + duration;
    UpdateCDText();
    if (duration > 0) return;
    Fill(0);
    onCoolDownEnd.Invoke();  // last: it may start the next
}

void CSUISkillSlot::SetCoolDownEX(float src, float target, float duration) {
    if (duration > 0) {
        fCDStart = src;
        fCDEnd = target;
    }
    fCoolDownCurrent = 0;
    fCoolDownMax = duration;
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
    m_CDEndTween.Kill(true);  // back to its size first
    m_CDEndTween = Tweens::Punch(transform(), Tweens::Channel::LocalScale, {0.2f, 0.2f, 1}, 0.5f, 2, 0.5f);
    onCoolDownEnd.Invoke();
}

void CSUISkillSlot::UpdateCDText() {
    const float remaining = fCDEnd - fCoolDownCurrent;
    if (remaining <= 0.0001f) return SetCDText("");
    constexpr float blur = 0.01f;  // of the clock, after some hours
    const int seconds = ToInt(useFloorToInt ? std::floor(remaining + blur) : std::ceil(remaining - blur));
    if (seconds != 0) SetCDText(FormatText(stringFormat, seconds));
}

// ---- its parts

void CSUISkillSlot::SetCDText(const std::string& text) {
    Write(CDText.get(), text);
    Write(CDFontText.get(), text);
}
void CSUISkillSlot::SetSlotText(const std::string& text) {
    Write(SlotText.get(), text);
}
void CSUISkillSlot::SetLockText(const std::string& text, bool show) {
    Write(LockText.get(), text);
    Show(LockText.get(), show);
    Show(LockImage.get(), show);
}
void CSUISkillSlot::GrayScale(bool flag) {
    if (IconImage) IconImage->SetGray(flag);
}
void CSUISkillSlot::SetIconImageScale(bool visible) {
    if (IconImage) IconImage->transform().SetLocalScale(visible ? Vec3::one : Vec3::zero);
}
void CSUISkillSlot::SetVisible(bool visible) {
    Show(IconImage.get(), visible);
    Show(CDImage.get(), visible);
    Show(SlotText.get(), visible);
}

void CSUISkillSlot::LoadIcon(const std::string& iconName) {
    const bool isLocked = iconName.empty();
    Show(LockImage.get(), isLocked);
    SetIconImageScale(!isLocked);
    if (isLocked) return SetVisible(false);
    Show(CDImage.get(), true);  // the icon itself comes when it is loaded
    Show(SlotText.get(), true);
    if (IconImage)
        spriteLoader().LoadIconAsset(*IconImage, iconName,
                                     {.native = false, .pivot = false, .syncLoad = true, .loadFinishActive = true});
}

void CSUISkillSlot::PlayEffect(int effectId) {
    if (EffectSystemLocator::effectManager)
        EffectSystemLocator::effectManager->PlayUIEffect(effectId, transform(), Placement::Local, LifeTimeType::Once,
                                                         eABLoadPriority::eBelowNormal, 0);
}

// ---- who would use it

void CSUISkillSlot::TrackCreature(Creature* creature) {
    mTrackingCreature = creature ? creature->creaturePtr() : CreaturePtr::emptyptr();
}
void CSUISkillSlot::TrackPlayer() {
    TrackCreature(dynamic_cast<Creature*>(LocalPlayer::creature()));
}
void CSUISkillSlot::SetSkill(int skillID, int skillLevel) {
    mSkillID = skillID;
    mSkillLevel = skillLevel;
}

int CSUISkillSlot::IsSkillUsable() const {
    auto* creature = dynamic_cast<Creature*>(mTrackingCreature->rawObject());
    if (!creature || !creature->CanUseSkill()) return NotUsable;
    if (!creature->LastSkillIsAttack()) {
        if (!creature->CanOverrideCommand(CommandDefines::commandPrioritySetting.CastSkill, mSkillID)) return Busy;
        if (creature->IsInCommonCD()) return CommonCoolDown;
    }
    const auto usage = creature->FindUsableSkill(mSkillID);
    if (!usage || !creature->IsSkillUsable(*usage, false)) return NotUsable;
    return IsCoolingDown() ? OwnCoolDown : Usable;
}

void CSUISkillSlot::OnDestroy() {
    CSGUIWidgetBase::OnDestroy();
    m_CDEndTween.Kill();
}

}  // namespace client
