// The sign over a creature's head: name, bars, bubbles and named parts. Some operations link the sign, others act only
// on a linked one.
#pragma once

#include "client/entity/creature/CreatureSkills.h"

namespace client {

// Declares the operations on the sign over a creature's head and adds them to what CreatureSkills
// already offers. Some calls address the sign as a whole, such as its name, title, chat bubble and
// HP bar; the SetComponent calls pick one part of it by a string key. Being culled and being
// occluded are separate switches, each with its own setter. The virtual operations, which set the
// name, drive the HP bar and show the offline text, can be replaced by a derived kind of creature;
// the others are fixed here.
class CreatureHUD : public CreatureSkills {
public:
    void SetHUDPrefabIndex(int index);
    virtual void SetHUDName(const std::string& name, bool fadeout);
    void SetTaskIcon(int _state);
    void SetGuildName(const std::string& GuildName, const std::string& GuildPos);
    void SetHUDActive(int state);
    void SetHUDPrefix(bool isShow, const std::string& str);
    void SetHUDPrefixTMP(const std::string& str, int colorType, const std::string& colorKey);
    void SetChat(const std::string& str);
    void SetChatDialogue(const std::string& str, float time);
    void SetChatDialogueCoolTime(float t);
    bool IsChatDialogueCool() const;
    void CoolChatDialogue();
    bool IsChatDialogue() const;
    virtual void DisplayHPBar(float f, bool fadeout);
    virtual void ShowHPBar(bool fadeout);
    virtual void HideHPBar(bool fadeout);
    virtual void UpdateHPBar(float f);
    void UpdateMPBar(float f);
    void SetHPBarSprite(const Strong<Asset>& sprite);
    void SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3);
    void SetTitle(bool isShow, const std::string& titleStr);
    void SetNameColor(const Color& color);
    virtual void SetOfflineText(bool visible);
    void SetHUDVisible(bool value);
    void SetNameVisible(bool active);
    void SetHUDOccluded(bool flag);  // behind a wall
    void SetHUDCulled(bool flag);    // out of view; links no sign
    // A second name for SetHUDCulled. It is not virtual and holds no state, so both names act on
    // the same switch.
    void SetHUDCull(bool value) { SetHUDCulled(value); }
    void SetMonDelayTime(int sec);
    void SetHUDNameIconVal(const std::string& val);
    void SetHUDAfterNamePrefix(const std::string& key, bool visible);
    void SetComponentText(const std::string& key, const std::string& val);
    void SetComponentImageIcon(const std::string& key, const std::string& val);
    void SetComponentSpriteAnimation(const std::string& key, const std::string& animationName, bool loop);
    void StopComponentChildSpriteAnimation(const std::string& key);
    void SetComponentProgress(const std::string& key, float f, bool fadeout);
    void SetComponentProgressValue(const std::string& key, int val);
    void SetComponentProgressAnimate(const std::string& key, int val);
    void SetComponentVisible(const std::string& key, bool visible);
    void SetComponentColor(const std::string& key, float r, float g, float b, float a);
    void SetProgressBarStyle(const std::string& key, int style);
    // Keep the returned number: RemoveHUDEffect takes an effect's handle, not the key or effectID
    // given here.
    int PlayEffectOnHUD(const std::string& key, int effectID, float scale, const std::string& sortLayerID,
                        int renderLayer);
    void RemoveHUDEffect(int handle);
    Transform* GetHUDComponentsTransform(const std::string& key);
    Transform* GetHUDTransform();

    // The member lists are empty, so reflection learns the base class from this entry but none of
    // the operations above. One that must be found by name has to be listed here.
    BOOST_DESCRIBE_CLASS(CreatureHUD, (CreatureSkills), (), (), ())
};

}  // namespace client
