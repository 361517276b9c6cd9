#include "client/entity/creature/CreatureHUD.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/creature/Later.h"

namespace client {

LATER void CreatureHUD::SetHUDPrefabIndex(int index) {
    m_HUDPrefabIndex = index;
}
LATER void CreatureHUD::SetHUDName(const std::string& name, bool fadeout) {}
LATER void CreatureHUD::SetTaskIcon(int _state) {}
LATER void CreatureHUD::SetGuildName(const std::string& GuildName, const std::string& GuildPos) {}
LATER void CreatureHUD::SetHUDActive(int state) {}
LATER void CreatureHUD::SetHUDPrefix(bool isShow, const std::string& str) {}
LATER void CreatureHUD::SetHUDPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) {}
LATER void CreatureHUD::SetChat(const std::string& str) {}
LATER void CreatureHUD::SetChatDialogue(const std::string& str, float time) {}
LATER void CreatureHUD::SetChatDialogueCoolTime(float t) {}
LATER bool CreatureHUD::IsChatDialogueCool() const {
    return false;
}
LATER void CreatureHUD::CoolChatDialogue() {}
LATER bool CreatureHUD::IsChatDialogue() const {
    return false;
}
LATER void CreatureHUD::DisplayHPBar(float f, bool fadeout) {}
LATER void CreatureHUD::ShowHPBar(bool fadeout) {}
LATER void CreatureHUD::HideHPBar(bool fadeout) {}
LATER void CreatureHUD::UpdateHPBar(float f) {}
LATER void CreatureHUD::UpdateMPBar(float f) {}
LATER void CreatureHUD::SetHPBarSprite(const Strong<Asset>& sprite) {}
LATER void CreatureHUD::SetTouXian(bool isShow, const std::string& str1, const std::string& str2,
                                   const std::string& str3) {}
LATER void CreatureHUD::SetTitle(bool isShow, const std::string& titleStr) {}
LATER void CreatureHUD::SetNameColor(const Color& color) {}
LATER void CreatureHUD::SetOfflineText(bool visible) {}
LATER void CreatureHUD::SetHUDVisible(bool value) {}
LATER void CreatureHUD::SetNameVisible(bool active) {}
LATER void CreatureHUD::SetHUDOccluded(bool flag) {}
LATER void CreatureHUD::SetHUDCulled(bool flag) {}
LATER void CreatureHUD::SetMonDelayTime(int sec) {}
LATER void CreatureHUD::SetHUDNameIconVal(const std::string& val) {}
LATER void CreatureHUD::SetHUDAfterNamePrefix(const std::string& key, bool visible) {}
LATER void CreatureHUD::SetComponentText(const std::string& key, const std::string& val) {}
LATER void CreatureHUD::SetComponentImageIcon(const std::string& key, const std::string& val) {}
LATER void CreatureHUD::SetComponentSpriteAnimation(const std::string& key, const std::string& animationName,
                                                    bool loop) {}
LATER void CreatureHUD::StopComponentChildSpriteAnimation(const std::string& key) {}
LATER void CreatureHUD::SetComponentProgress(const std::string& key, float f, bool fadeout) {}
LATER void CreatureHUD::SetComponentProgressValue(const std::string& key, int val) {}
LATER void CreatureHUD::SetComponentProgressAnimate(const std::string& key, int val) {}
LATER void CreatureHUD::SetComponentVisible(const std::string& key, bool visible) {}
LATER void CreatureHUD::SetComponentColor(const std::string& key, float r, float g, float b, float a) {}
LATER void CreatureHUD::SetProgressBarStyle(const std::string& key, int style) {}
LATER int CreatureHUD::PlayEffectOnHUD(const std::string& key, int effectID, float scale,
                                       const std::string& sortLayerID, int renderLayer) {
    return -1;
}
LATER void CreatureHUD::RemoveHUDEffect(int handle) {}
LATER Transform* CreatureHUD::GetHUDComponentsTransform(const std::string& key) {
    return nullptr;
}
LATER Transform* CreatureHUD::GetHUDTransform() {
    return nullptr;
}

}  // namespace client
