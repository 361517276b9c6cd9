// The overhead display of a creature: name, bars, speech bubbles and named elements. It is created when there is
// something to show, and removed when the creature is returned to the pool.
//
//     wolf.sign().SetTaskIcon(1);
//     if (wolf.AskModule(&HUDModule::IsChatDialogue)) ...       // a query doesn't create the display
//
// Whether name and bars are shown is decided in SelectableEntityHUD.cpp, their colours by the rules in ../hudrules, and
// the text of the name by the creature's kind (Creature::SetHUDName).
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/hud/IHUDComponent.h"
#include "engine/core/Object.h"

namespace client {

// State that is reset whenever the creature is taken from the pool.
struct HUDLife {
    bool isHidden = false;
    int styleID = 0;                   // chosen by the scripts' rule; see EntityConfig::ApplyHUDStyle
    double m_ChatDialogueCoolEnd = 0;  // game time in seconds
};

class HUDModule : public IEntityModule, public IOnDestroyEvent, private HUDLife, private IHUDComponentTarget {
public:
    explicit HUDModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::HUDModule; }
    void BeginLife() override { static_cast<HUDLife&>(*this) = {}; }
    void OnRecycle() override { Unlink(); }
    void OnDestroy() override { Unlink(); }

    // Returns the display and creates it if necessary. Returns null if there is no canvas yet or the creature has no
    // record any more.
    IHUDComponent* CreateHUD();
    IHUDComponent* display() const { return m_HudHP.get(); }
    bool HasHUD() const { return bool(m_HudHP); }
    using HUDLife::styleID;

    // Some of the following functions create the display if it doesn't exist, the others do nothing then.

    // ---- name and titles
    void SetName(const std::string& name, bool fadeout);  // shown as it is; an empty name hides it
    void SetNameColor(const Color& color);
    void SetNameVisible(bool active);
    void SetHUDNameIconVal(const std::string& val);
    void SetHUDAfterNamePrefix(const std::string& key, bool visible);
    void SetOfflineText(bool visible);
    void SetTaskIcon(int _state);
    void SetGuildName(const std::string& GuildName, const std::string& GuildPos);
    void SetHUDPrefix(bool isShow, const std::string& str);
    void SetHUDPrefixTMP(const std::string& str, int colorType, const std::string& colorKey);
    void SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3);
    void SetTitle(bool isShow, const std::string& titleStr);
    void SetMonDelayTime(int sec);

    // ---- speech bubbles. After speaking, a creature stays silent for a cool-down time.
    void SetChat(const std::string& str);
    void SetChatDialogue(const std::string& str, float time);
    bool IsChatDialogue() const;
    bool IsChatDialogueCool() const;
    void SetChatDialogueCoolTime(float t);  // starts a cool-down of `t` seconds
    void CoolChatDialogue() { m_ChatDialogueCoolEnd = 0; }

    // ---- bars
    void DisplayHPBar(float f, bool fadeout);
    void ShowHPBar(bool fadeout);
    void HideHPBar(bool fadeout);
    void UpdateHPBar(float f);
    void UpdateMPBar(float f);
    void SetHPBarSprite(const Strong<Asset>& sprite);  // null: the default sprite
    void SetProgressBarStyle(const std::string& key, int style);

    // ---- visibility
    void SetHUDActive(int state);
    void SetHUDVisible(bool value);  // also applies to a display that is created later
    void SetHUDOccluded(bool flag);  // true: fades the display out, because a wall hides the creature
    void SetHUDCull(bool value);     // true: the culling hides the display

    // ---- elements of the display's template, by name
    void SetComponentText(const std::string& key, const std::string& val);
    void SetComponentImageIcon(const std::string& key, const std::string& val);
    void SetComponentSpriteAnimation(const std::string& key, const std::string& animationName, bool loop);
    void StopComponentChildSpriteAnimation(const std::string& key);
    void SetComponentProgress(const std::string& key, float f, bool fadeout);
    void SetComponentProgressValue(const std::string& key, int val);
    void SetComponentProgressAnimate(const std::string& key, int val);
    void SetComponentVisible(const std::string& key, bool visible);
    void SetComponentColor(const std::string& key, float r, float g, float b, float a);
    void SetComponentBtnListner(const std::string& key, std::function<void()> callBack);
    int PlayEffectOnHUD(const std::string& key, int effectID, float scale, const std::string& sortLayerID,
                        int renderLayer);
    void RemoveHUDEffect(int handle);
    // Return the element with this name, or null if there is no display or no such element.
    Text* GetComponentText(const std::string& key) const;
    CSGUIImage* GetComponentImage(const std::string& key) const;
    CSGUIProgressbar* GetComponentProgressbar(const std::string& key) const;
    SpriteAnimationPlayer* GetComponenSpriteAnimationPlayer(const std::string& key) const;
    Transform* GetHUDComponentsTransform(const std::string& key);
    Transform* GetHUDTransform();

private:
    Vec3 BillBoardPosition() const override;
    float distance2CameraSQ() const override;
    float distance2PlayerSQ() const override;
    int effectQualityLevel() const override;
    void Unlink();

    Creature& m_Creature;
    Ref<IHUDComponent> m_HudHP;
};

}  // namespace client
