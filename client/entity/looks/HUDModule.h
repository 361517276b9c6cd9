// The sign over a creature's head: name, bars, bubbles and named entries. It stands there once something is to be
// shown, and goes with the creature's life.
//
//     wolf.sign().SetTaskIcon(1);
//     if (wolf.AskModule(&HUDModule::IsChatDialogue)) ...       // a question makes no sign
//
// When a name and a bar are shown at all is decided in SelectableEntityHUD.cpp, their colours by the rules in
// ../hudrules, and how a name reads by the creature's kind (Creature::SetHUDName).
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/hud/IHUDComponent.h"
#include "engine/core/Object.h"

namespace client {

// What each life begins with.
struct HUDLife {
    bool isHidden = false;
    int styleID = 0;                   // that the scripts' rule has given it; see EntityConfig
    double m_ChatDialogueCoolEnd = 0;  // game time
};

class HUDModule : public IEntityModule, public IOnDestroyEvent, private HUDLife, private IHUDComponentTarget {
public:
    explicit HUDModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::HUDModule; }
    void BeginLife() override { static_cast<HUDLife&>(*this) = {}; }
    void OnRecycle() override { Unlink(); }
    void OnDestroy() override { Unlink(); }

    // Made now, unless it is there. None while nobody has a canvas for it, and for a creature whose life is over.
    IHUDComponent* CreateHUD();
    IHUDComponent* display() const { return m_HudHP.get(); }
    bool HasHUD() const { return bool(m_HudHP); }
    using HUDLife::styleID;

    // What follows either makes the display or acts only on one that is there.

    // ---- name and titles
    void SetName(const std::string& name, bool fadeout);  // word for word; an empty one hides it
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

    // ---- what it says. Who has just said something keeps quiet for a while.
    void SetChat(const std::string& str);
    void SetChatDialogue(const std::string& str, float time);
    bool IsChatDialogue() const;
    bool IsChatDialogueCool() const;
    void SetChatDialogueCoolTime(float t);  // seconds from now
    void CoolChatDialogue() { m_ChatDialogueCoolEnd = 0; }

    // ---- bars
    void DisplayHPBar(float f, bool fadeout);
    void ShowHPBar(bool fadeout);
    void HideHPBar(bool fadeout);
    void UpdateHPBar(float f);
    void UpdateMPBar(float f);
    void SetHPBarSprite(const Strong<Asset>& sprite);  // none: its own
    void SetProgressBarStyle(const std::string& key, int style);

    // ---- whether it is seen
    void SetHUDActive(int state);
    void SetHUDVisible(bool value);  // holds for a later display, too
    void SetHUDOccluded(bool flag);  // behind a wall
    void SetHUDCull(bool value);     // out of view

    // ---- entries of its template, by name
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
    // None without a display, and for other entries.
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
