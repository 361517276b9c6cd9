#include "client/script_api/ui/CSUISkillSlot.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/EntityManager.h"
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

// ---- the button's parts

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
    Show(CDImage.get(), true);  // the icon itself appears once it is loaded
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

// ---- the creature that uses the skill

void CSUISkillSlot::TrackCreature(Creature* creature) {
    mTrackingCreature = creature ? creature->creaturePtr() : CreaturePtr::emptyptr();
}
void CSUISkillSlot::TrackPlayer() {
    TrackCreature(EntityManager::MainPlayer());
}
void CSUISkillSlot::SetSkill(int skillID, int skillLevel) {
    mSkillID = skillID;
    mSkillLevel = skillLevel;
}

void CSUISkillSlot::OnDestroy() {
    CSGUIWidgetBase::OnDestroy();
    m_CDEndTween.Kill();
}

// Returns Usable, or why the button is grey: the creature can't use the skill now, is busy, or waits for a cooldown.
int CSUISkillSlot::IsSkillUsable() const {
    auto* creature = dynamic_cast<Creature*>(mTrackingCreature->rawObject());
    if (!creature || !creature->CanUseSkill()) return NotUsable;
    if (!creature->skills().LastSkillIsAttack()) {
        if (!creature->CanOverrideCommand(CommandDefines::commandPrioritySetting.CastSkill, mSkillID)) return Busy;
        if (creature->skills().IsInCommonCD()) return CommonCoolDown;
    }
    const auto usage = creature->skills().FindUsableSkill(mSkillID);
    if (!usage || !creature->skills().IsSkillUsable(*usage, false)) return NotUsable;
    return IsCoolingDown() ? OwnCoolDown : Usable;
}

}  // namespace client
