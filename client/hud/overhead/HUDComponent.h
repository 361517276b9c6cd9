// The overhead display on the screen: a pooled copy of a template with named parts. It follows its creature, and
// shrinks and fades with distance. While it shows nothing, it costs only one check a frame. HUDCanvas creates and moves
// the displays.
#pragma once

#include "client/assets/pools/PooledAsset.h"
#include "client/common/BitFlag.h"
#include "client/hud/IHUDComponent.h"
#include "client/hud/overhead/HUDEntry.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Sprite.h"

namespace client {

class CSGUITextArea;
class HUDProjection;

class HUDComponent : public HUDPooledAsset, public IHUDComponent {
public:
    // Seconds: how long a fading bar or name stays before it fades, and how long the fade takes.
    static inline float hp_display_delay = 1.5f, name_display_delay = 1.5f, fadout_delay = 0.5f;

    // The appearance of a display at a certain distance.
    struct Distant {
        float scale = 1, alpha = 1;
        bool showsEffects = true;
    };
    // Returns the appearance for these squared distances. Set by the entity module.
    static inline std::function<Distant(float distance2CameraSQ, float distance2PlayerSQ)> lookFromAfar;

    int uiCameraIndex = 0;
    std::vector<HUD_ComponentInfo> transforms;  // the named parts, at most 63; "name" and "progress" are required
    std::vector<Strong<Sprite>> m_HPProgressSprite;
    Ref<SceneObject> ChatBubblePrefab;
    Ref<Transform> ChatBubbleRoot;
    Ref<RectTransform> TopRoot;
    float ChatBubbleY = 50, ChatBubbleDelay = 3;

    HUDTypeID typeID() const override { return HUDTypeID::Type2D; }
    void SetTarget(IHUDComponentTarget* Target) override;
    void UnlinkActor() override;

    using HUDPooledAsset::SetName;  // sets the object's name, not the name that is shown
    void SetName(const std::string& txt, bool fadeout) override;
    void SetNameColor(const Color& color) override { SetComponentColor("name", color); }
    void SetNameVisible(bool value) override;
    void SetNameIconVal(const std::string&) override {}
    void SetHUDAfterNamePrefix(const std::string&, bool) override {}
    void SetOfflineText(bool visible) override { SetComponentVisible("offlineText", visible); }
    void SetTaskState(int _state) override;
    void SetGuildText(const std::string& GuildName, const std::string& GuildPos) override;
    void SetPrefix(bool isShow, const std::string& str) override { SetComponentImageIcon("prefix", isShow ? str : ""); }
    void SetPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) override;
    void SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3) override;
    void SetTitle(bool isShow, const std::string& titlestr) override;
    void SetDelayTime(int sec) override;

    void SetChat(const std::string& str) override { SetChatDialogue(str, ChatBubbleDelay); }
    void SetChatDialogue(const std::string& str, float time) override;
    bool IsChatDialogue() const override;

    void ShowHPBar(float f, bool fadeout) override { SetComponentProgress("progress", f, fadeout); }
    void UpdateHPBar(float f) override;
    void HideHP(bool fadeout) override;
    void SetHPBarSprite(Sprite* sp) override;
    void SetProgressBarStyle(const std::string& key, int sp) override;
    bool HasMP() const override { return components.contains("mpProgress"); }
    void ShowMPBar(float f, bool fadeout) override { SetComponentProgress("mpProgress", f, fadeout); }
    void UpdateMPBar(float f) override;

    void SetHUDActive(int state) override { sceneObject().SetActive(state != 0); }
    void SetVisible(bool visible) override { HUDPooledAsset::SetVisible(visible); }
    bool GetVisible() const override { return HUDPooledAsset::GetVisible() && !m_IsFrustumCulled; }
    void SetCull(bool value) override;
    void SetHUDOccluded(bool flag) override;

    void SetComponentText(const std::string& key, const std::string& val) override;
    void SetComponentColor(const std::string& key, const Color& color) override;
    void SetComponentBtnListner(const std::string& key, std::function<void()> callBack) override;
    void SetComponentImageIcon(const std::string& key, const std::string& val) override;
    void SetComponentSpriteAnimation(const std::string& key, const std::string& animationName, bool loop) override;
    void StopComponentChildSpriteAnimation(const std::string& key) override;
    void SetComponentProgress(const std::string& key, float f, bool fadeout) override;
    void SetComponentProgressValue(const std::string& key, int val) override;
    void SetComponentProgressAnimate(const std::string& key, int val) override;
    void SetComponentVisible(const std::string& key, bool visible) override;
    int PlayEffectOnComponent(const std::string& key, int effectID, float scale, const std::string& sortLayerID,
                              int renderLayer) override;
    void RemoveEffect(int handle) override;

    Transform* GetComponentsTransform(const std::string& key) override;
    Transform* GetSelfTransform() override { return &transform(); }
    Text* GetComponentText(const std::string& key) override;
    CSGUIImage* GetComponentImage(const std::string& key) override;
    CSGUIProgressbar* GetComponentProgressbar(const std::string& key) override;
    SpriteAnimationPlayer* GetComponenSpriteAnimationPlayer(const std::string& key) override;

    // Formats seconds as "01:02:05".
    static std::string GetHMS(int t);
    // Moves the display to its creature; called by the canvas once a frame. Returns true if the display was placed;
    // `zOrder` is then its squared distance to the camera.
    bool OnLateUpdate(HUDProjection& places, float& zOrder);

    void Awake() override;
    void OnCreateFromSpawnPool(PooledAsset&) override { m_IsFrustumCulled = false; }
    void OnRespawnFromSpawnPool() override;
    void OnDespawnToSpawnPool() override;

    BOOST_DESCRIBE_CLASS(HUDComponent, (HUDPooledAsset),
                         (uiCameraIndex, transforms, m_HPProgressSprite, ChatBubblePrefab, ChatBubbleRoot, TopRoot,
                          ChatBubbleY, ChatBubbleDelay),
                         (), ())

protected:
    void SetVisible_Impl(bool visible) override;

private:
    static constexpr int s_chat_bubble_bit = 63;
    void TakePart(HUD_ComponentInfo& part, int index);
    HUD_ComponentInfo* Find(const std::string& key);
    void SetBit(const HUD_ComponentInfo& entry, bool shows) { m_ComponentVisibleBitFlag.SetBit(entry.index, shows); }
    void ShowBar(HUD_ComponentInfo& entry, float f, bool fadeout);
    void CloseBubble();
    void MakeBubble();
    void CountDown();
    float Place(HUDProjection& places);
    void ShowEffects(bool visible);
    bool HasEffectBelow(const Transform& part) const;
    void ShowTitle(bool visible);

    std::unordered_map<std::string, HUD_ComponentInfo*> components;  // the parts by name; faulty ones are left out
    RectTransform* m_Place = nullptr;                                // transform of this object
    IHUDComponentTarget* m_Target = nullptr;
    Ref<Object> m_TargetObject;  // m_Target as an engine object, if it is one: tells when the target was destroyed
    BitFlag64 m_ComponentVisibleBitFlag;
    Ref<CanvasGroup> m_CanvasGroup, chatBubbleCanvasGroup;
    Ref<CSGUITextArea> chatBubble;
    Tween m_NameTextTweener, chatBubbleTween, m_OccludedTween;
    bool m_IsFrustumCulled = true, m_IsHUDOccluded = false, m_IsVisibleAllEffect = true, m_IsUpdateOK = true;
    float m_DistanceAlpha = 1;
    std::optional<double> delayTime;  // real time at which the countdown ends
    std::vector<int> m_EffectHandles;
};

class HUDName : public HUDComponent {
public:
    BOOST_DESCRIBE_CLASS(HUDName, (HUDComponent), (), (), ())
};

}  // namespace client
