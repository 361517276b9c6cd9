// The interface of all overhead displays, on the screen or in the scene. Creatures and the display rules use only this
// interface, and a display knows the creature that it follows only as an IHUDComponentTarget.
//
//     display->SetName("Wolf", false);
//     display->ShowHPBar(0.4f, false);
//     display->SetComponentText("GuildNameText", "The Foxes");     // a named entry of its template
//
// Calls for entries that the template doesn't have are ignored.
#pragma once

#include "client/Common.h"
#include "engine/math/Color.h"
#include "engine/math/Vec.h"

namespace engine {
class Sprite;
class Text;
class Transform;
}  // namespace engine

namespace client {

class CSGUIImage;
class CSGUIProgressbar;
class SpriteAnimationPlayer;

enum class HUDTypeID { Type2D = 0, Type3D = 1 };
BOOST_DESCRIBE_ENUM(HUDTypeID, Type2D, Type3D)

class IHUDComponentTarget {
public:
    virtual Vec3 BillBoardPosition() const = 0;  // world position of the display
    virtual float distance2CameraSQ() const = 0;
    virtual float distance2PlayerSQ() const = 0;
    virtual int effectQualityLevel() const = 0;

protected:
    ~IHUDComponentTarget() = default;
};

class IHUDComponent {
public:
    virtual HUDTypeID typeID() const = 0;
    // Makes the display follow the target. Null returns the display to its pool.
    virtual void SetTarget(IHUDComponentTarget* Target) = 0;
    virtual void UnlinkActor() = 0;

    // ---- name and titles
    virtual void SetName(const std::string& txt, bool fadeout) = 0;
    virtual void SetNameColor(const Color& color) = 0;
    virtual void SetNameVisible(bool value) = 0;
    virtual void SetNameIconVal(const std::string& val) = 0;
    virtual void SetHUDAfterNamePrefix(const std::string& str, bool isShow) = 0;
    virtual void SetOfflineText(bool visible) = 0;
    virtual void SetTaskState(int _state) = 0;
    virtual void SetGuildText(const std::string& GuildName, const std::string& GuildPos) = 0;
    virtual void SetPrefix(bool isShow, const std::string& str) = 0;
    virtual void SetPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) = 0;
    virtual void SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3) = 0;
    virtual void SetTitle(bool isShow, const std::string& titlestr) = 0;
    virtual void SetDelayTime(int sec) = 0;  // shows a countdown of `sec` seconds

    // ---- speech bubble
    virtual void SetChat(const std::string& str) = 0;
    virtual void SetChatDialogue(const std::string& str, float time) = 0;  // 0 seconds: until the next text
    virtual bool IsChatDialogue() const = 0;

    // ---- bars; `f` is the filled share, 0 to 1
    virtual void ShowHPBar(float f, bool fadeout) = 0;
    virtual void UpdateHPBar(float f) = 0;
    virtual void HideHP(bool fadeout) = 0;
    virtual void SetHPBarSprite(Sprite* sp) = 0;
    virtual void SetProgressBarStyle(const std::string& key, int sp) = 0;
    virtual bool HasMP() const = 0;
    virtual void ShowMPBar(float f, bool fadeout) = 0;
    virtual void UpdateMPBar(float f) = 0;

    // ---- visibility
    virtual void SetHUDActive(int state) = 0;
    virtual void SetVisible(bool visible) = 0;
    virtual void SetCull(bool value) = 0;
    virtual void SetHUDOccluded(bool flag) = 0;

    // ---- entries by name
    virtual void SetComponentText(const std::string& key, const std::string& val) = 0;
    virtual void SetComponentColor(const std::string& key, const Color& color) = 0;
    virtual void SetComponentBtnListner(const std::string& key, std::function<void()> callBack) = 0;
    virtual void SetComponentImageIcon(const std::string& key, const std::string& val) = 0;
    virtual void SetComponentSpriteAnimation(const std::string& key, const std::string& animationName, bool loop) = 0;
    virtual void StopComponentChildSpriteAnimation(const std::string& key) = 0;
    virtual void SetComponentProgress(const std::string& key, float f, bool fadeout) = 0;
    virtual void SetComponentProgressValue(const std::string& key, int val) = 0;
    virtual void SetComponentProgressAnimate(const std::string& key, int val) = 0;
    virtual void SetComponentVisible(const std::string& key, bool visible) = 0;
    // Plays an effect at the part of the display that is named `key`. Returns the effect's handle, or a negative number
    // on failure.
    virtual int PlayEffectOnComponent(const std::string& key, int effectID, float scale, const std::string& sortLayerID,
                                      int renderLayer) = 0;
    virtual void RemoveEffect(int handle) = 0;

    // Return an entry by its name, or null if the template has no entry of that name and type.
    virtual Transform* GetComponentsTransform(const std::string& key) = 0;
    virtual Transform* GetSelfTransform() = 0;
    virtual Text* GetComponentText(const std::string& key) = 0;
    virtual CSGUIImage* GetComponentImage(const std::string& key) = 0;
    virtual CSGUIProgressbar* GetComponentProgressbar(const std::string& key) = 0;
    virtual SpriteAnimationPlayer* GetComponenSpriteAnimationPlayer(const std::string& key) = 0;

protected:
    ~IHUDComponent() = default;
};

}  // namespace client
