// The base class of everything on the screen that scripts control: windows, list cells, icons, slots. A widget is bound
// to a script table, whose functions it calls by name. Its template lists the children that scripts can use, by index:
//
//     widget.SetScriptObject(std::make_shared<LuaStringMethodTable>(table));
//     widget.Call("OnTouch", 3, true);                  // table:OnTouch(3, true), if it has one
//     widget.SetChildText(2, "12 coins");               // -1: the widget itself, -2: its parent
//
// An unknown index is logged and treated as the widget itself. Other controls add their own operations by
// ChildOperations.h.
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/common/IScriptObject.h"
#include "client/gui/display/SpriteMaterials.h"
#include "client/gui/display/TweenProxy.h"
#include "client/gui/widgets/CSGUIRedDot.h"
#include "client/gui/widgets/TextComponentCache.h"
#include "client/ui/transitions/UITransitionBriskListManager.h"
#include "engine/core/Type.h"
#include "engine/ui/UIImage.h"

namespace client {

class AddressableAssetBundlePackage;
class CSGUIWidgetSetupCommandModule;
class TimerComponent;

// Touch events, as flags and as values passed to scripts.
enum class CSGUIEvent { NONE_EVT = 0, TOUCH_DOWN_EVT = 1, TOUCH_UP_EVT = 2, TOUCH_CLICK_EVT = 4, BUTTON_CLICK_EVT = 8 };
BOOST_DESCRIBE_ENUM(CSGUIEvent, NONE_EVT, TOUCH_DOWN_EVT, TOUCH_UP_EVT, TOUCH_CLICK_EVT, BUTTON_CLICK_EVT)

// Loads the sprites of one widget.
class CSGUIResourceLoader : public Component {
public:
    AssetMultiSpriteRefLoader& spriteLoader() { return m_spriteLoader; }
    bool isLoaderActiveAndEnabled = false;

    void Awake() override { isLoaderActiveAndEnabled = true; }
    void OnEnable() override { isLoaderActiveAndEnabled = true; }
    void OnDisable() override { isLoaderActiveAndEnabled = false; }
    void OnDestroy() override { m_spriteLoader.OnDespawn(); }

    BOOST_DESCRIBE_CLASS(CSGUIResourceLoader, (Component), (), (), ())

private:
    AssetMultiSpriteRefLoader m_spriteLoader;
};

// A group of transitions that scripts play by name.
struct UITransitionBriskData {
    std::string Name;
    Ref<UITransitionBriskListManager> UITransitionMrg;
};
BOOST_DESCRIBE_STRUCT(UITransitionBriskData, (), (Name, UITransitionMrg))

class CSGUIWidgetBase : public CSGUIResourceLoader {
public:
    std::string m_ScriptClassName;
    Strong<CSGUISpriteMaterialGroup> m_CSGUISpriteMaterialGroup;
    Strong<CSGUISpriteMaterial> m_SpriteMaterial;
    // number by which scripts tell widgets apart, such as the cells of a row; set by the widget's owner
    int widgetID = 0;
    std::vector<Ref<Transform>> ChildTransformArray, TransformPrefabArray;
    std::vector<Ref<CSGUIRedDot>> childRedDotArray;
    std::vector<UITransitionBriskData> uiTransitionBriskListManagerDict;
    Strong<AddressableAssetBundlePackage> m_AddressableAssetBundlePackage;  // the bundle that ClonePrefab copies from

    // ---- script table
    virtual void SetScriptObject(std::shared_ptr<IScriptStringKeyObject> table) { _luaRefTable = std::move(table); }
    const std::shared_ptr<IScriptStringKeyObject>& scriptObject() const { return _luaRefTable; }
    void UnBindLua() { _luaRefTable = nullptr; }
    virtual bool CanCallLuaFunction() const { return _luaRefTable != nullptr; }
    // Calls a function of the script table, if the table has it. The function may destroy the widget.
    template <class... A>
    void Call(const std::string& name, const A&... arguments) {
        const std::shared_ptr<IScriptStringKeyObject> table = CanCallLuaFunction() ? _luaRefTable : nullptr;
        if (table) table->Call(name, arguments...);
    }
    void CallLuaFunction(const std::string& name) { Call(name); }
    void CallLuaBool(const std::string& name, bool value) { Call(name, value); }
    void CallLuaInt(const std::string& name, int value) { Call(name, value); }
    void CallLuaString(const std::string& name, const std::string& value) { Call(name, value); }
    void CallLuaFloat(const std::string& name, float value) { Call(name, value); }

    // Applies many changes at once: {[20000003] = true, [80010001] = "12 coins"}
    void SetLuaTable(const ScriptTable& changes);
    // Applies a single change from the table passed to SetLuaTable. Its value is at index `place` of the Lua stack.
    virtual void ParseLuaTableKeyValue(int key, lua_State* state, int place);

    // Applies many changes given as one text that names the children:
    // "title.text=Hello;mail.reddot=3;ok.buttonClick=confirm;".
    void SetupCommand(const std::string& input);
    void SetupCommand_SetButtonClick(std::function<void(const std::string& key, const std::string& clickId)> func);

    // ---- children
    virtual Transform* GetChildTransform(int index);
    // Replaces a child in the list. Throws OutOfRange if there is no such child, as do all functions that replace a
    // child.
    virtual void SetChildTransform(int index, Transform* tr);
    SceneObject* GetChildGameObject(int index);
    CSGUIWidgetBase* GetChildWidgetBase(int index) { return Own<CSGUIWidgetBase>(index); }
    virtual UIImage* GetChildImage(int index);
    Graphic* GetChildGraphic(int index);
    AnyText* GetChildAnyText(int index);

    Transform* GetPrefabTransform(int index) const;
    // Copy one of the widget's templates into a child. Return the copy, or null if there is no such template.
    Transform* CreateFromTransformPrefab(int prefab, int child);
    CSGUIWidgetBase* CreateWidgetFromPrefab(int prefab, int child);
    void ClonePrefabAndReplaceChildren(int prefab, int childIndex, bool copyPosition, bool worldPositionStays);
    // Replaces a child by a copy of a template from the widget's bundle. Does nothing if the child already has that
    // name.
    void ClonePrefabAndReplaceChildren(const std::string& assetName, int childIndex, bool copyPosition,
                                       bool worldPositionStays);
    void ReplaceChild(Transform& newTrans, int childIndex, bool copyPosition, bool worldPositionStays);
    // Instantiates a template from the widget's bundle.
    SceneObject& ClonePrefab(const std::string& assetName);

    // ---- position and size of a child
    void SetChildLocalPos(int index, int x, int y);
    void SetChildAnchoredPos(int index, int x, int y);
    Vec2 GetChildAnchoredPos(int index) { return Rectangle(index).anchoredPosition(); }
    void SetChildScale(int index, float scale);
    void SetChildSizeDelta(int index, float x, float y) { Rectangle(index).SetSizeDelta({x, y}); }
    void SetChildAnchors(int index, float xAnchors, float yAnchors, float xPivot, float yPivot);
    void SetChildSiblingIndex(int index, int siblingIndex) { Child(index).SetSiblingIndex(siblingIndex); }
    void SwitchChildParent(int i0, int i1, bool flag);
    void SetChildNameByIndex(int index, const std::string& name);
    void SetChildCanvasLayerOrder(int index, int order);

    // ---- visibility, images and icons of a child
    virtual void SetChildActive(int index, bool active);
    virtual void SetChildImageActive(int index, bool active);
    void SetChildIcon(int index, const std::string& iconname, bool native, bool loadFinishActive);
    void SetChildIconAlpha(int index, float alpah);
    void SetChildIconFillAmount(int index, float fillValue) { Image(index).SetFillAmount(fillValue); }
    void SetChildIconColor(int index, const Color& color) { Image(index).SetColor(color); }
    void SetChildColor(int index, const Color& color);
    void SetChildCSImageIcon(int index, const std::string& icon, bool setNative);
    void SetChildCSImageSprite(int index, const std::string& abname, const std::string& asset);
    void SetChildSpriteMaterial(int index, int id, int matIndex, bool native);
    void SetChildSpriteMaterialByName(int index, const std::string& name, bool native);
    void SetChildSpriteMaterialGroup(int index, const std::string& id, int matIndex, bool native);
    virtual void SetChildSpriteByPrefabIndex(int index, int spid, bool native) {}
    // Sets an icon on the image of `obj`, or on the widget's own image if `obj` is null.
    void SetSpriteAtlas(SceneObject* obj, const std::string& iconPath, bool nativeSize, bool loadFinishActive);
    void SetSpriteMaterialGroup(const std::string& id, int matIndex, Graphic& image);
    void SetChildRedDotNum(int index, int num);  // sets the number on the red dot `index` of childRedDotArray

    // ---- texts: plain texts and text meshes
    void SetChildText(int index, const std::string& text);
    std::string GetChildTextText(int index);
    void SetChildTextColor(int index, const Color& color);
    void SetChildTextAlpha(int index, float alpah);
    std::string GetChildInputFieldValue(int index);
    void SetChildInputFieldValue(int index, const std::string& content);

    // ---- controls
    virtual void SetChildButtonClick(int index, std::function<void()> action, bool removeAllListeners);
    // Makes clicks on the child call the script function `name`, without arguments. Only windows support this.
    virtual void SetChildClick(int index, const std::string& name, bool removeAllListeners);
    void InvokeChildButtonOnClick(int index);
    void SetChildInteractable(int index, bool active);
    void SetChildToggle(int index, bool flag);
    bool GetChildToggle(int index);
    void SetChildSlider(int index, float value, float max, float min);
    float GetChildSliderCurValue(int index);
    void SetChildProgress(int index, int val, int max);

    // ---- the widget itself
    virtual void SetActive(bool val);
    // Calls `touchEVT` at the events in `flags`: at clicks on the first button inside the widget if BUTTON_CLICK_EVT is
    // one of them, otherwise at touches of the first TouchEvent inside it. `count` is always 1.
    using TouchCallback = std::function<void(CSGUIEvent event, int count, CSGUIWidgetBase* widget)>;
    virtual void SetTouchEvent(const TouchCallback& touchEVT, int flags);
    // Calls `callback` every `interval` seconds, `count` times; if `count` is 0, until the timer is stopped. Returns
    // the timer's id. Timers end with the widget.
    uint32_t StartTimer(float interval, uint32_t count,
                        Delegate<void(uint32_t id, float time, uint32_t count)> callback);
    void StopTimer(uint32_t id);
    void StopAllTimers();
    int AddTweenProxyToCache(const std::shared_ptr<TweenProxy>& proxy) {
        return m_DOTweenProxyCache.AddTweenProxyToCache(proxy);
    }
    void KillTweenProxyWithId(int id, bool complete) { m_DOTweenProxyCache.KillTweenProxyWithId(id, complete); }
    void StopTweenProxyWidthId(int id) { m_DOTweenProxyCache.StopTweenProxyWidthId(id); }
    void SetTweennerProxySetLoops(int id, int number, LoopType loop) {
        m_DOTweenProxyCache.SetTweennerProxySetLoops(id, number, loop);
    }
    void KillAllTweenProxy() { m_DOTweenProxyCache.KillAllTweenProxy(); }

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIWidgetBase, (CSGUIResourceLoader),
                         (m_ScriptClassName, m_CSGUISpriteMaterialGroup, m_SpriteMaterial, widgetID,
                          ChildTransformArray, TransformPrefabArray, childRedDotArray, uiTransitionBriskListManagerDict,
                          m_AddressableAssetBundlePackage, CallLuaFunction, SetLuaTable, SetupCommand,
                          SetupCommand_SetButtonClick, SetSpriteAtlas, SetSpriteMaterialGroup, SetChildRedDotNum,
                          GetChildTransform, GetChildGameObject, GetChildWidgetBase, CreateFromTransformPrefab,
                          CreateWidgetFromPrefab, (void(int, int, bool, bool))ClonePrefabAndReplaceChildren,
                          (void(const std::string&, int, bool, bool))ClonePrefabAndReplaceChildren, SetChildLocalPos,
                          SetChildAnchoredPos, GetChildAnchoredPos, SetChildScale, SetChildSizeDelta, SetChildAnchors,
                          SetChildSiblingIndex, SwitchChildParent, SetChildNameByIndex, SetChildCanvasLayerOrder,
                          SetChildActive, SetChildImageActive, SetChildIcon, SetChildIconAlpha, SetChildIconFillAmount,
                          SetChildIconColor, SetChildColor, SetChildCSImageIcon, SetChildCSImageSprite,
                          SetChildSpriteMaterial, SetChildSpriteMaterialByName, SetChildSpriteMaterialGroup,
                          SetChildSpriteByPrefabIndex, SetChildText, GetChildTextText, SetChildTextColor,
                          SetChildTextAlpha, GetChildInputFieldValue, SetChildInputFieldValue, SetChildButtonClick,
                          SetChildClick, InvokeChildButtonOnClick, SetChildInteractable, SetChildToggle, GetChildToggle,
                          SetChildSlider, GetChildSliderCurValue, SetChildProgress, SetActive, SetTouchEvent,
                          StartTimer, StopTimer, StopAllTimers, AddTweenProxyToCache, KillTweenProxyWithId,
                          StopTweenProxyWidthId, SetTweennerProxySetLoops, KillAllTweenProxy),
                         (), ())

protected:
    // Return a child or its component, or throw if that is missing. The script then gets the error's text.
    Transform& Child(int index);
    RectTransform& Rectangle(int index);
    UIImage& Image(int index);
    template <class T>
    T* Own(int index) {
        Transform* child = GetChildTransform(index);
        return child ? child->GetComponent<T>() : nullptr;
    }
    template <class T>
    T& Needed(int index) {
        if (T* found = Own<T>(index)) return *found;
        ThrowMissing(index, engine::NameOf(typeid(T)));
    }

private:
    void CheckChild(int index) const;
    [[noreturn]] void ThrowMissing(int index, const std::string& what);
    // Components found on a child, kept for later calls.
    struct Found {
        Ref<UIImage> image;
        std::optional<TextComponentCache> text;
    };
    Found& FoundOn(int index) {
        const size_t place = size_t(index) + 2;
        return place < found_.size() ? found_[place] : FoundFirst(place);
    }
    Found& FoundFirst(size_t place);

    std::shared_ptr<IScriptStringKeyObject> _luaRefTable;
    std::vector<Found> found_;  // components of the parent, of the widget itself, and of its children, in this order
    Found foundOnNone_;         // stays empty; returned for an unknown index
    DOTweenProxyCache m_DOTweenProxyCache;
    std::shared_ptr<CSGUIWidgetSetupCommandModule> m_WidgetSetupCommandModule;
    Ref<TimerComponent> mTimerObject;
};

}  // namespace client
