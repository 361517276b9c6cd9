// The window that scripts open, fill and close. It calls functions of its script table at the moments that the script
// has selected:
//
//     function Bag:Start() ... end  function Bag:OnEnable() ... end  function Bag:OnDisable() ... end
//     window:SetupBriskEvent(true, false, true, true)
//
// While it is being hidden or closed, it calls no other script functions. Its bundle stays loaded as long as it exists.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/frame/ObjectLookup.h"
#include "client/gui/windows/CSGUIVisibleModule.h"
#include "client/gui/windows/CSGUIWindowBase.h"
#include "client/gui/windows/IUIManager.h"
#include "client/ui/sprites/SpriteAnimation.h"

namespace client {

enum class WindowPositionStyle {
    None = 0,
    BottomLeft = 1,
    Bottom = 2,
    BottomRight = 3,
    Left = 4,
    Center = 5,
    Right = 6,
    TopLeft = 7,
    Top = 8,
    TopRight = 9,
    FullScreen = 100
};
BOOST_DESCRIBE_ENUM(WindowPositionStyle, None, BottomLeft, Bottom, BottomRight, Left, Center, Right, TopLeft, Top,
                    TopRight, FullScreen)

class CSGUIWindowLua : public CSGUIWindowBase, public IObjectLookupItem, public IUIWindow {
public:
    HideType hideType = HideType::scale;
    std::string LuaEventName = "OnEvent";
    int CanvasIndex = 5;  // the layer it is created on, unless the caller names one
    WindowPositionStyle windowPositionStyle = WindowPositionStyle::FullScreen;
    std::vector<Strong<Sprite>> SpritePrefabArray;
    std::vector<Strong<SpriteAnimation>> SpriteAnimationPrefabArray;
    std::vector<Strong<Material>> MaterialPrefabArray;
    std::vector<Ref<Animator>> ChildAnimatorArray;
    std::string assetBundleName;

    static ObjectLookup<CSGUIWindowLua>& sLookup();
    static bool GetObject(int id, CSGUIWindowLua*& window) { return sLookup().Get(id, window); }

    // Selects the moments at which the script table is called. `_destroy` has no effect.
    void SetupBriskEvent(bool _start, bool _destroy, bool _enable, bool _disable);
    bool CanCallLuaFunction() const override {
        return m_CurrentCloseState == WindowCloseFlag::eNone && CSGUIWindowBase::CanCallLuaFunction();
    }
    // Passes `value` to the script function named by LuaEventName. Called by events of the template.
    void CallLuaEvent(const Variant& value) { Call(LuaEventName, value); }
    void PlayPreloadSound(const std::string& soundName);
    void PlaySoundEffect(int id);
    void StopSpriteAnimation(const SceneObject& player);

    virtual void SetVisible(bool val);
    // Destroys the window at once, or after its transitions if it is already closing.
    void DestroySelf();

    // Change the sprite or material of a child's image. The functions with `PrefabIndex` in their names take it from
    // the template's lists; a negative index removes it.
    void SetChildSpriteByPrefabIndex(int index, int spid, bool native) override;
    void SetChildSprite(int index, Sprite* sprite, bool native);
    void SetChildMaterialByPrefabIndex(int index, int matIndex);
    void SetChildMaterial(int index, Material* material) { Image(index).SetMaterial(material); }
    Sprite* GetPrefabSprite(int index) const;
    Material* GetPrefabMaterial(int index) const;
    void SetChildAnimator(int index, int nStateID);
    void SetChildClick(int index, const std::string& name, bool removeAllListeners) override;

    // ---- for the code that creates the window
    const AssetRefPtr& assetRef() const { return m_assetRef.assetRef(); }
    void SetAssetRef(const AssetRefPtr& bundle) override;
    void SetScriptObject(std::shared_ptr<IScriptStringKeyObject> object) override {
        CSGUIWidgetBase::SetScriptObject(std::move(object));
    }
    Transform* Child(int index) const override;

    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIWindowLua, (CSGUIWindowBase),
                         (hideType, LuaEventName, CanvasIndex, windowPositionStyle, SpritePrefabArray,
                          SpriteAnimationPrefabArray, MaterialPrefabArray, ChildAnimatorArray, SetupBriskEvent,
                          CallLuaEvent, PlayPreloadSound, PlaySoundEffect, StopSpriteAnimation, SetVisible, DestroySelf,
                          SetChildSprite, SetChildMaterialByPrefabIndex, SetChildMaterial, GetPrefabSprite,
                          GetPrefabMaterial, SetChildAnimator),
                         (), ())

protected:
    void DoShow() override;
    void CloseSelf() override;

private:
    void Tell(bool asked, const char* event);

    std::optional<CSGUIVisibleModule> m_VisibleModule;
    AssetRefHolder m_assetRef;
    bool _startEventFlag = false, _onEnableEventFlag = false, _onDisableEventFlag = false;
};

// A window that shows a scene of its own. Without transitions, hiding it only switches off its cameras.
class CSGUIWindowLua3DView : public CSGUIWindowLua {
public:
    std::vector<Ref<Camera>> m_Cameras;
    std::vector<Ref<Component>> m_Raycasters;
    void SetVisible(bool val) override;
    void SetActive(bool val) override;
    BOOST_DESCRIBE_CLASS(CSGUIWindowLua3DView, (CSGUIWindowLua), (m_Cameras, m_Raycasters), (), ())

private:
    bool IsPlainView() const { return TweenUITransitionList.empty() && !m_Cameras.empty(); }
};

}  // namespace client
