// The sign over a creature's head: name, bars, bubbles and named parts. Some operations link the sign, others act only
// on a linked one.
#pragma once

#include "client/entity/creature/CreatureVisibility.h"

namespace client {

class CreatureHUD : public CreatureVisibility {
public:
    LATER void SetHUDPrefabIndex(int index) { m_HUDPrefabIndex = index; }
    LATER virtual void SetHUDName(const std::string& name, bool fadeout) {}
    LATER void SetTaskIcon(int _state) {}
    LATER void SetGuildName(const std::string& GuildName, const std::string& GuildPos) {}
    LATER void SetHUDActive(int state) {}
    LATER void SetHUDPrefix(bool isShow, const std::string& str) {}
    LATER void SetHUDPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) {}
    LATER void SetChat(const std::string& str) {}
    LATER void SetChatDialogue(const std::string& str, float time) {}
    LATER void SetChatDialogueCoolTime(float t) {}
    LATER bool IsChatDialogueCool() const { return false; }
    LATER void CoolChatDialogue() {}
    LATER bool IsChatDialogue() const { return false; }
    LATER virtual void DisplayHPBar(float f, bool fadeout) {}
    LATER virtual void ShowHPBar(bool fadeout) {}
    LATER virtual void HideHPBar(bool fadeout) {}
    LATER virtual void UpdateHPBar(float f) {}
    LATER void UpdateMPBar(float f) {}
    LATER void SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3) {}
    LATER void SetTitle(bool isShow, const std::string& titleStr) {}
    LATER void SetNameColor(const Color& color) {}
    LATER virtual void SetOfflineText(bool visible) {}
    LATER void SetHUDVisible(bool value) {}
    LATER void SetNameVisible(bool active) {}
    LATER void SetHUDOccluded(bool flag) {}
    LATER void SetMonDelayTime(int sec) {}
    LATER void SetHUDNameIconVal(const std::string& val) {}
    LATER void SetHUDAfterNamePrefix(const std::string& key, bool visible) {}
    LATER void SetComponentText(const std::string& key, const std::string& val) {}
    LATER void SetComponentImageIcon(const std::string& key, const std::string& val) {}
    LATER void SetComponentSpriteAnimation(const std::string& key, const std::string& animationName, bool loop) {}
    LATER void StopComponentChildSpriteAnimation(const std::string& key) {}
    LATER void SetComponentProgress(const std::string& key, float f, bool fadeout) {}
    LATER void SetComponentProgressValue(const std::string& key, int val) {}
    LATER void SetComponentProgressAnimate(const std::string& key, int val) {}
    LATER void SetComponentVisible(const std::string& key, bool visible) {}
    LATER void SetComponentColor(const std::string& key, float r, float g, float b, float a) {}
    LATER void SetProgressBarStyle(const std::string& key, int style) {}
    LATER int PlayEffectOnHUD(const std::string& key, int effectID, float scale, const std::string& sortLayerID,
                              int renderLayer) {
        return -1;
    }
    LATER void RemoveHUDEffect(int handle) {}
    LATER Transform* GetHUDComponentsTransform(const std::string& key) { return nullptr; }
    LATER Transform* GetHUDTransform() { return nullptr; }

    BOOST_DESCRIBE_CLASS(CreatureHUD, (CreatureVisibility), (), (), ())
};

}  // namespace client
