#include "client/gui/overlays/BossBornUIController.h"

#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/windows/UIManager.h"
#include "engine/text/Text.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

const std::shared_ptr<BossBornUIController>& BossBornUIController::Instance() {
    static const auto& only = *new std::shared_ptr(std::make_shared<BossBornUIController>());
    return only;
}

void BossBornUIController::Init() {
    UnRegesterEventListener();
    MsgDispatcher::AddEventListener(GlobalEventType::REQ_SHOW_WINDOW, {this, &BossBornUIController::OnCreateWindow});
}
void BossBornUIController::UnRegesterEventListener() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::REQ_SHOW_WINDOW, {this, &BossBornUIController::OnCreateWindow});
    loads_.clear();
    for (const auto& [name, window] : std::map(uiCacheDic)) DestoryUI(name);
}

// Opens or closes a window. The event's parameters are: whether to open, an unused flag, name, parameter, timings and
// pulse.
void BossBornUIController::OnCreateWindow(const MsgDispatcher::Parms& param) {
    if (param.size() < 3) return;
    Request request{.name = param[2].As<std::string>()};
    const auto isGiven = [&](size_t i) { return i < param.size() && !param[i].isNil(); };
    if (isGiven(3)) request.parameter = param[3].As<int>();
    if (isGiven(4)) request.timings = param[4].As<Vec4>();
    if (isGiven(5)) request.pulse = param[5].As<float>();
    param[0].As<bool>() ? Open(request) : Close(request);
}

// ---- opening and closing

static std::string CacheName(const BossBornUIController::Request& request) {
    return fmt::format("{}_{}", ToLower(request.name), request.parameter);
}

void BossBornUIController::Open(const Request& request) {
    const std::string name = ToLower(request.name);
    if (name == "mainwin") return SetGUIRootState(true);
    const std::string cacheName = CacheName(request);
    loads_[cacheName].LoadAssetAsGameObject(fmt::format("ui/windows/bossborn/{}.ab", name), "",
                                            [this, request, cacheName](Template* prefab) {
                                                const Strong<Template> held = prefab;
                                                const AssetRefPtr bundle = loads_[cacheName].assetRef();
                                                loads_.erase(cacheName);
                                                if (held) OnLoadedUI(cacheName, request, *held, bundle);
                                            },
                                            {eABLoadPriority::eImportant});
}
void BossBornUIController::Close(const Request& request) {
    if (ToLower(request.name) == "mainwin") return SetGUIRootState(false);
    loads_.erase(CacheName(request));
    DestoryUI(CacheName(request));
}

void BossBornUIController::OnLoadedUI(const std::string& cacheName, const Request& request, Template& prefab,
                                      const AssetRefPtr& bundle) {
    CSGUIWindowLua* window = UIManager::CreateWindow(prefab, -1, bundle);
    if (!window) return;
    window->sceneObject().SetName(cacheName);
    DestoryUI(cacheName);
    uiCacheDic[cacheName] = &window->sceneObject();
    if (cacheName.find("uibossborn") != std::string::npos) TweenStart(window->sceneObject(), request);
}

void BossBornUIController::DestoryUI(const std::string& cacheName) {
    auto found = uiCacheDic.find(cacheName);
    if (found == uiCacheDic.end()) return;
    const Ref<SceneObject> window = found->second;
    uiCacheDic.erase(found);
    if (window && window == bannerWindow_)
        for (Tween& tween : std::exchange(banner_, {})) tween.Kill();
    if (auto* open = window ? window->GetComponent<CSGUIWindowLua>() : nullptr) open->Close();
}

void BossBornUIController::SetGUIRootState(bool isShown) {
    using enum GUIWindowType;
    static const int mask = CSGUIMaskManager::NextId();
    CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
    if (!masks) return;
    if (isShown)
        masks->UnMaskWindowWithId(mask);
    else
        masks->MaskWindowWithId(mask, {BottomUI, HUDFlow, HUDName, SceneUI, WindowUI, ModelAndUI3D, UISystemMsgTip});
}

// ---- the banner

// The halves slide together. Then each pulses and grows while the other one fades, and finally the window is destroyed.
void BossBornUIController::TweenStart(SceneObject& window, const Request& request) {
    SceneObject* root = SceneObject::Find("GUI_ROOT");
    if (Transform* layer = root ? root->transform().Find("DialogUIContain/Canvas_DialogLayer") : nullptr)
        window.transform().SetParent(layer, Placement::Local);
    window.transform().SetLocalPosition({});
    window.transform().SetLocalScale(Vec3::one);
    const auto half = [&](const char* name) {
        Transform* part = window.transform().Find(name);
        return part ? part->GetComponent<Graphic>() : nullptr;
    };
    Graphic *ground = half("BossBornBG"), *text = half("BossBornText");
    if (!ground || !text) return;
    constexpr float apart = 512, height = 256;
    bannerWindow_ = &window;
    banner_.clear();
    const auto show = [&](Graphic& part, Graphic& other, float from, bool endsIt) {
        RectTransform& rect = part.rectTransform();
        rect.SetAnchoredPosition({from, height});
        Tween all = Tweens::NewSequence();
        all.Append(InterfaceTweens::MoveAnchored(rect, {0, height}, request.timings.x));
        all.Append(Tweens::Scale(rect, Vec3::one, request.pulse));
        all.Append(Tweens::Scale(rect, Vec3::one * request.timings.y, request.timings.z));
        Tween fade = InterfaceTweens::Fade(other, 0, request.timings.w);
        if (endsIt)
            fade.OnComplete([window = Ref<SceneObject>(&window)] {
                if (window) Destroy(*window);
            });
        all.Join(fade);
        banner_.push_back(all);
    };
    show(*ground, *text, -apart, false);
    show(*text, *ground, apart, true);
}

}  // namespace client
