#include "client/gui/windows/CSGUIWindowLua.h"

#include "client/effects/sound/SoundManager.h"
#include "client/frame/MsgDispatcher.h"
#include "client/gui/masks/GUIMaskBase.h"
#include "client/gui/windows/CSGUIWindowBase.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/Camera.h"
#include "engine/ui/controls/Button.h"

namespace client {

ObjectLookup<CSGUIWindowLua>& CSGUIWindowLua::sLookup() {
    static auto& lookup = *new ObjectLookup<CSGUIWindowLua>;
    return lookup;
}

// ---- lifetime

void CSGUIWindowLua::Awake() {
    CSGUIWindowBase::Awake();
    if (TweenUITransitionList.empty()) WindowKillTime = 0;
    sLookup().OnAwake(*this);
    // This window may be part of another one that was hidden while this one was loading.
    for (const Transform* above = transform().parent(); above; above = above->parent())
        if (auto* outer = above->GetComponent<CSGUIWindowLua>(); outer && outer->m_VisibleModule)
            outer->m_VisibleModule->Rest(sceneObject());
}

// Calls a function of the script table if the script has asked for this event, even while the window is closing.
void CSGUIWindowLua::Tell(bool asked, const char* event) {
    const std::shared_ptr<IScriptStringKeyObject> table = asked && ScriptState::exists() ? scriptObject() : nullptr;
    if (table) table->Call(event);
}
void CSGUIWindowLua::Start() {
    // The interface layers above may have been masked while the window was loading. Awake would be too early: the
    // caller may still move the new window to another layer.
    for (const Transform* above = &transform(); above; above = above->parent())
        for (GUIMaskBase* mask : above->sceneObject().GetComponents<GUIMaskBase>()) mask->Rest(sceneObject());
    Tell(_startEventFlag, "Start");
}
void CSGUIWindowLua::OnEnable() {
    isLoaderActiveAndEnabled = true;
    Tell(_onEnableEventFlag, "OnEnable");
}
void CSGUIWindowLua::OnDisable() {
    CSGUIWindowBase::OnDisable();
    isLoaderActiveAndEnabled = true;  // the window's images continue to load while it is inactive
    Tell(_onDisableEventFlag, "OnDisable");
}

void CSGUIWindowLua::OnDestroy() {
    m_VisibleModule.reset();
    m_assetRef.Unload();
    sLookup().OnDestroy(*this);
    SpritePrefabArray.clear();
    CSGUIWindowBase::OnDestroy();
    if (!scriptObject()) return;
    UnBindLua();
    MsgDispatcher::SendMessage(GlobalEventType::EVT_UI_WINDOW_DESTROY);
}

void CSGUIWindowLua::SetupBriskEvent(bool _start, bool, bool _enable, bool _disable) {
    _startEventFlag = _start;
    _onEnableEventFlag = _enable;
    _onDisableEventFlag = _disable;
}

void CSGUIWindowLua::SetAssetRef(const AssetRefPtr& bundle) {
    m_assetRef.SetAssetRef(bundle);
    assetBundleName = bundle ? bundle->name() : "";
}

// ---- visibility

// Activates the window and plays its opening animation. If SetVisible has hidden the window, or the cameras of a
// CSGUIWindowLua3DView, makes them visible again.
void CSGUIWindowLua::DoShow() {
    if (std::exchange(m_IsVisible, true)) SetVisible(true);
    if (m_VisibleModule) m_VisibleModule->SetVisible(true);
    CSGUIWindowBase::DoShow();
}

void CSGUIWindowLua::SetVisible(bool val) {
    if (val == m_IsVisible) return;
    const bool wasClosing = IsKilling() && m_CurrentCloseState == WindowCloseFlag::eDestroy;
    CancelKillSelf();
    m_IsVisible = val;
    const Ref<CSGUIWindowLua> self = this;
    m_OnVisible.Fire(val);  // notifies the window's effects, which would otherwise stay visible
    if (!self || m_IsVisible != val) return;
    if (val) {
        m_CurrentCloseState = WindowCloseFlag::eNone;
        if (m_VisibleModule) m_VisibleModule->SetVisible(true);
        return DoShowAnimation();
    }
    m_CurrentCloseState = wasClosing ? WindowCloseFlag::eDestroy : WindowCloseFlag::eVisible;
    if (WindowKillTime > 0 && !wasClosing && sceneObject().activeInHierarchy())
        DoCloseAnimation();
    else
        CloseSelf();
}

void CSGUIWindowLua::CloseSelf() {
    if (m_CurrentCloseState == WindowCloseFlag::eNone) return;
    if (m_CurrentCloseState == WindowCloseFlag::eDestroy) return Destroy(sceneObject());
    WindowAnimation = WindowBehaviorState::eHide;
    if (m_CurrentCloseState == WindowCloseFlag::eActive) return sceneObject().SetActive(false);
    if (!m_VisibleModule) m_VisibleModule.emplace(sceneObject(), hideType);
    m_VisibleModule->SetVisible(false);
    if (m_VisibleModule && m_IsVisible) m_VisibleModule->SetVisible(true);  // it has been shown again meanwhile
}

void CSGUIWindowLua::DestroySelf() {
    m_CurrentCloseState = WindowCloseFlag::eDestroy;
    if (!IsKilling()) Destroy(sceneObject());
}

// ---- children, sprites and materials that the template lists

Transform* CSGUIWindowLua::Child(int index) const {
    return index >= 0 && index < int(ChildTransformArray.size()) ? ChildTransformArray[size_t(index)].get() : nullptr;
}

template <class T>
static T* At(const std::vector<Strong<T>>& list, int index) {
    return index >= 0 && index < int(list.size()) ? list[size_t(index)].get() : nullptr;
}
Sprite* CSGUIWindowLua::GetPrefabSprite(int index) const {
    return At(SpritePrefabArray, index);
}
Material* CSGUIWindowLua::GetPrefabMaterial(int index) const {
    return At(MaterialPrefabArray, index);
}

void CSGUIWindowLua::SetChildSpriteByPrefabIndex(int index, int spid, bool native) {
    if (spid < int(SpritePrefabArray.size())) SetChildSprite(index, GetPrefabSprite(spid), native);
}
void CSGUIWindowLua::SetChildSprite(int index, Sprite* sprite, bool native) {
    UIImage& image = Image(index);
    image.SetEnabled(true);
    image.SetOverrideSprite(sprite);
    image.SetSprite(sprite);
    if (native) image.SetNativeSize();
    image.sceneObject().SetActive(true);
}

void CSGUIWindowLua::SetChildMaterialByPrefabIndex(int index, int matIndex) {
    if (matIndex < int(MaterialPrefabArray.size())) SetChildMaterial(index, GetPrefabMaterial(matIndex));
}

void CSGUIWindowLua::SetChildAnimator(int index, int nStateID) {
    if (index < 0 || index >= int(ChildAnimatorArray.size()) || !ChildAnimatorArray[size_t(index)])
        throw OutOfRange(fmt::format("{} has no animator {}", name(), index));
    Animator& animator = *ChildAnimatorArray[size_t(index)];
    animator.SetEnabled(true);
    animator.SetTrigger("tBreak");
    animator.SetInteger("nStateID", nStateID);
}

void CSGUIWindowLua::SetChildClick(int index, const std::string& name, bool removeAllListeners) {
    const auto call = [window = Ref<CSGUIWindowLua>(this), name] {
        const std::shared_ptr<IScriptStringKeyObject> table =
            window->CanCallLuaFunction() ? window->scriptObject() : nullptr;
        if (table && !table->Call(name))
            LogWarning("the script of the window {} has no function \"{}\", which a click should call", window->name(),
                       name);
    };
    SetChildButtonClick(index, call, removeAllListeners);
}

void CSGUIWindowLua::PlayPreloadSound(const std::string& soundName) {
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayPreloadEffect(soundName);
}
void CSGUIWindowLua::PlaySoundEffect(int id) {
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayEffect(id, false, 0, 0);
}
void CSGUIWindowLua::StopSpriteAnimation(const SceneObject& player) {
    if (auto* found = player.GetComponent<SpriteAnimationPlayerBase>()) found->DisableVisible();
}

// ---- CSGUIWindowLua3DView

void CSGUIWindowLua3DView::SetVisible(bool val) {
    if (!IsPlainView()) return CSGUIWindowLua::SetVisible(val);
    for (const Ref<Camera>& camera : m_Cameras)
        if (camera) camera->SetEnabled(val);
    for (const Ref<Component>& each : m_Raycasters)
        if (each) each->SetEnabled(val);
}
void CSGUIWindowLua3DView::SetActive(bool val) {
    if (!IsPlainView()) return CSGUIWindowLua::SetActive(val);
    for (const Ref<Camera>& camera : m_Cameras)
        if (camera) camera->sceneObject().SetActive(val);
    for (const Ref<Component>& each : m_Raycasters)
        if (each) each->SetEnabled(val);
}

}  // namespace client
