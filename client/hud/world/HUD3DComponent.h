// The overhead display in the scene, as opposed to on the screen: texts, bars, pictures and effects, stacked and turned
// to the camera. HUD3DComponentManager creates and moves the displays. Speech bubbles are shown by a second display, on
// the screen, which is created for the first bubble. From then on, SetComponentVisible() also shows and hides parts
// that only the second display has.
#pragma once

#include "client/assets/pools/PooledAsset.h"
#include "client/hud/IHUDComponent.h"
#include "client/hud/world/HUD3DBillboard.h"
#include "client/hud/world/HUD3DButton.h"
#include "client/hud/world/HUD3DElementInfo.h"

namespace client {

class HUD3DComponentManager;
class HUD3DComponentProgressBar;
class HUD3DEffectLoader;
class HUDComponent;

enum class HUD3D_ComponentType { TextMeshPro = 1, EffectLoader = 2, Progress = 3, GameObject = 4, Quad = 5 };
BOOST_DESCRIBE_ENUM(HUD3D_ComponentType, TextMeshPro, EffectLoader, Progress, GameObject, Quad)

struct HUD3D_ComponentInfo {
    std::string name;
    Ref<Component> comp;  // any component of the part's object; replaced at the start by the one that `type` needs
    HUD3D_ComponentType type = HUD3D_ComponentType::GameObject;
    int index = 0;
    Color ownColor = Color::white;  // a text's colour in the template
    std::string ownWords;

    SceneObject& object() const { return comp->sceneObject(); }
    template <class T>
    T* As() const {
        return dynamic_cast<T*>(comp.get());
    }
};
BOOST_DESCRIBE_STRUCT(HUD3D_ComponentInfo, (), (name, comp, type))

class HUD3DComponent : public HUD3DPooledAsset, public IHUDComponent {
public:
    std::vector<HUD3D_ComponentInfo> transforms;
    std::string m_TextSortLayerName = "HUD3D";
    int m_TextSortLayerOrder = 0;
    HUD3DBillboardLateUpdateModule m_HUD3DBillboardLateUpdateModule;
    // the object that is turned to the camera, and the parent of the stacked elements
    Ref<Transform> m_BillboardRoot, m_LayoutRoot;
    float m_LayoutBasePosY = 0;
    int LinkID = 0;  // the kind of creature by which its template was chosen

    // Moves the display to its creature; called once a frame. Returns true if the display was placed.
    bool OnLateUpdate(const Camera& targetCamera, const HUD3DComponentManager& manager);
    void SetLayoutDirty() { m_LayoutDirty = true; }
    void HideAll();

    HUDTypeID typeID() const override { return HUDTypeID::Type3D; }
    void SetTarget(IHUDComponentTarget* Target) override;
    void UnlinkActor() override;

    using HUD3DPooledAsset::SetName;  // sets the object's name, not the name that is shown
    void SetName(const std::string& txt, bool fadeout) override;
    void SetNameColor(const Color& color) override { SetComponentColor(nameKey, color); }
    void SetNameVisible(bool value) override { SetComponentVisible(nameKey, value); }
    void SetNameIconVal(const std::string& val) override;
    void SetHUDAfterNamePrefix(const std::string& str, bool isShow) override;
    void SetOfflineText(bool visible) override { SetComponentVisible("offlineText", visible); }
    void SetTaskState(int _state) override;
    void SetGuildText(const std::string& GuildName, const std::string& GuildPos) override;
    void SetPrefix(bool, const std::string&) override {}
    void SetPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) override;
    void SetTouXian(bool, const std::string&, const std::string&, const std::string&) override {}
    void SetTitle(bool isShow, const std::string& titlestr) override;
    void SetDelayTime(int sec) override;

    void SetChat(const std::string& str) override { SetChatDialogue(str, 3); }
    void SetChatDialogue(const std::string& str, float time) override;
    bool IsChatDialogue() const override;

    void ShowHPBar(float f, bool fadeout) override { ShowBar("hp", f, fadeout); }
    void UpdateHPBar(float f) override { UpdateBar("hp", f); }
    void HideHP(bool fadeout) override;
    void SetHPBarSprite(Sprite* sp) override;
    void SetProgressBarStyle(const std::string& key, int sp) override;
    bool HasMP() const override { return components.contains("mp"); }
    void ShowMPBar(float f, bool fadeout) override { ShowBar("mp", f, fadeout); }
    void UpdateMPBar(float f) override { UpdateBar("mp", f); }

    void SetHUDActive(int state) override { sceneObject().SetActive(state != 0); }
    void SetVisible(bool visible) override { HUD3DPooledAsset::SetVisible(visible); }
    void SetCull(bool value) override;
    void SetHUDOccluded(bool) override {}

    void SetComponentText(const std::string& key, const std::string& val) override;
    void SetComponentColor(const std::string& key, const Color& color) override;
    void SetComponentBtnListner(const std::string& key, std::function<void()> callBack) override;
    void SetComponentImageIcon(const std::string& key, const std::string& val) override;
    void SetComponentSpriteAnimation(const std::string&, const std::string&, bool) override {}
    void StopComponentChildSpriteAnimation(const std::string&) override {}
    void SetComponentProgress(const std::string& key, float f, bool fadeout) override;
    void SetComponentProgressValue(const std::string& key, int val) override {
        SetComponentProgress(key, float(val), false);
    }
    void SetComponentProgressAnimate(const std::string& key, int val) override;
    void SetComponentVisible(const std::string& key, bool visible) override;
    int PlayEffectOnComponent(const std::string& key, int effectID, float scale, const std::string& sortLayerID,
                              int renderLayer) override;
    void RemoveEffect(int handle) override;

    Transform* GetComponentsTransform(const std::string& key) override;
    Transform* GetSelfTransform() override { return &transform(); }
    Text* GetComponentText(const std::string&) override { return nullptr; }
    CSGUIImage* GetComponentImage(const std::string&) override { return nullptr; }
    CSGUIProgressbar* GetComponentProgressbar(const std::string&) override { return nullptr; }
    SpriteAnimationPlayer* GetComponenSpriteAnimationPlayer(const std::string&) override { return nullptr; }

    void Awake() override { FindParts(); }
    void Despawn() override;
    void OnRespawnFromSpawnPool() override;

    BOOST_DESCRIBE_CLASS(HUD3DComponent, (HUD3DPooledAsset),
                         (transforms, m_TextSortLayerName, m_TextSortLayerOrder, m_HUD3DBillboardLateUpdateModule,
                          m_BillboardRoot, m_LayoutRoot, m_LayoutBasePosY),
                         (), ())

protected:
    void SetVisible_Impl(bool visible) override;

private:
    static constexpr Vec3 s_OutOfScreen{-100000, -100000, -100000};
    static constexpr const char* nameKey = "name";
    HUD3D_ComponentInfo* Find(const std::string& key);
    template <class T>
    T* Find(const std::string& key) {
        const HUD3D_ComponentInfo* entry = Find(key);
        return entry ? entry->As<T>() : nullptr;
    }
    void FindParts();
    void Prepare(HUD3D_ComponentInfo& entry);
    void Reset(HUD3D_ComponentInfo& entry);
    void Show(HUD3D_ComponentInfo& entry, bool visible);
    void ShowBar(const std::string& key, float f, bool fadeout);
    void UpdateBar(const std::string& key, float f);
    bool Play(const std::string& key, const std::string& picture);
    void RefreshName();
    void Create2DHUD();
    void Drop2DHUD();

    void Place(const Camera& targetCamera, const HUD3DComponentManager& manager);
    void DOLayout();
    void RefreshAlpha(float alpha);
    void UpdateText();
    void ListenToClicks();
    void UpdateButtonClick(const std::vector<Variant>& objs);

    std::unordered_map<std::string, HUD3D_ComponentInfo*> components;  // the parts by name; faulty ones are left out
    IHUDComponentTarget* m_Target = nullptr;
    Ref<Object> m_TargetObject;  // m_Target as an engine object, if it is one: tells when the target was destroyed
    Ref<HUDComponent> m_Hud2D;   // the second display, on the screen; null until the first speech bubble
    bool m_IsFrustumCulled = true, m_IsUpdateOK = true, m_LayoutDirty = true, m_HasAddListener = false;
    bool hasParts_ = false;
    float m_Alpha = -1;               // the parts' present alpha; -1: not set yet
    std::optional<double> delayTime;  // real time at which the countdown ends
    std::string nameIcon, prefixStr, m_NameText, afternamePrefix;
    HUD3DElementLayoutModule m_HUD3DElementLayout;
    std::vector<HUD3DButton*> m_BindButtonObjs;
};

}  // namespace client
