// A skill button for fights. Its icon is grey while the skill can't be used, a cooldown is drawn over it with the
// remaining seconds, and a lock covers it until the skill is learned.
//
//     slot:LoadIcon("skill_1001")  slot:SetCoolDown(3)
//     slot.SkillID = 1001
#pragma once

#include "client/entity/creature/CreaturePtr.h"
#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/ui/controls/ImageEx.h"
#include "engine/core/SavedEvent.h"

namespace client {

class Creature;

class CSUISkillSlot : public CSGUIWidgetBase {
public:
    enum Usability { Usable = 0, CommonCoolDown = 1, OwnCoolDown = 2, NotUsable = 3, Busy = 4 };

    SavedEvent onCoolDownEnd;
    Ref<ImageEx> IconImage;
    Ref<UIImage> CDImage, LockImage;
    Ref<Graphic> CDText;  // a plain text or a text mesh
    Ref<Text> CDFontText, SlotText, LockText;
    std::string stringFormat = "{0}";
    int SkillID = 0;             // unused here; for scripts
    bool useFloorToInt = false;  // seconds are rounded down instead of up

    bool IsCoolingDown() const { return fCoolDownMax > 0; }
    void SetCoolDown(float duration);
    // Shows a cooldown from `src` to `target`, which are times of the real-time clock.
    void SetCoolDownEX(float src, float target, float duration);
    void SetLockText(const std::string& text, bool show);
    void SetSlotText(const std::string& text);
    void SetCDText(const std::string& text);
    void UpdateCDText();
    void LoadIcon(const std::string& iconName);  // an empty name locks the slot
    void GrayScale(bool flag);
    void SetIconImageScale(bool visible);
    void SetVisible(bool visible);
    void PlayEffect(int effectId);

    // Sets the creature that uses the skill. The icon shows whether it can use the skill now.
    void TrackCreature(Creature* creature);
    void TrackPlayer();
    void SetSkill(int skillID, int skillLevel);
    int IsSkillUsable() const;

    void Start() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSUISkillSlot, (CSGUIWidgetBase),
                         (onCoolDownEnd, IconImage, CDImage, LockImage, CDText, CDFontText, SlotText, LockText,
                          stringFormat, SkillID, useFloorToInt, IsCoolingDown, SetCoolDown, SetLockText, LoadIcon,
                          GrayScale, SetIconImageScale, SetCoolDownEX, SetCDText, SetSlotText, SetVisible, PlayEffect,
                          TrackPlayer, SetSkill, IsSkillUsable),
                         (), ())

private:
    void EndCoolDown();
    void Fill(float share);

    float fCoolDownCurrent = 0, fCoolDownMax = 0, fCDEnd = 0, fCDStart = 0;
    Tween m_CDEndTween;
    std::shared_ptr<CreaturePtr> mTrackingCreature = CreaturePtr::emptyptr();
    bool mIconGrayFlag = false;
    int mSkillID = 0, mSkillLevel = 0;
};

}  // namespace client
