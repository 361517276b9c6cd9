#include "client/gui/kit/CSGUIManager.h"

#include "client/frame/GameFrame.h"
#include "client/frame/log/GameLogger.h"
#include "client/gui/screen/GUISettings.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/gui/widgets/CSGUIToast.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void CSGUIManager::Awake() {
    instance_ = this;
    if (!transform().parent()) sceneObject().KeepAcrossScenes();
    if (defaultCanvas) {
        const Vec3 scale = defaultCanvas->rectTransform().localScale();
        mCanvasScaleValue = {scale.x, scale.y};
    }
    GameLogger::showToastAction = [](const std::string& text, float delay) {
        if (CSGUIManager* manager = Instance()) manager->ShowToast(text, delay);
    };
    GameLogger::showNotifyAction = [](const std::string& text) {
        if (CSGUIManager* manager = Instance()) manager->ShowNotify(text);
    };
}

CameraList& CSGUIManager::UICameras() {
    return GameFrame::UICamera;
}

// ---- layers

void CSGUIManager::Apply(GUISettings& settings) {
    const std::vector<Transform*> children = settings.transform().children();
    for (Transform* child : children)
        if (child) child->SetParent(&transform(), Placement::Local);
    for (size_t i = 0; i < settings.UICanvas.size(); ++i) {
        const Ref<Transform>& layer = settings.UICanvas[i];
        if (!layer) continue;
        if (i < UICanvas.size())
            UICanvas[i] = layer;
        else
            UICanvas.push_back(layer);
    }
    if (defaultCanvas) UICanvas.push_back(&defaultCanvas->transform());
    UITouchMaskID = settings.UITouchMaskID;
    // A cut-scene may switch off the interface's cameras while this layer keeps touches from the map.
    if (const Transform* shield = Layer(UITouchMaskID))
        for (GraphicRaycaster* each : shield->sceneObject().GetComponentsInChildren<GraphicRaycaster>(true))
            each->worksUnseen = true;
    WndTouchMask = settings.WndTouchMask;
    for (const Ref<Camera>& camera : settings.UICameras) UICameras().AddCamera(camera.get());
    auto& saver = sceneObject().GetOrAddComponent<SavePowerModeSet>();
    saver.maskImg = settings.touchMaskButton;
    saver.SetEnabled(true);
    m_IsSettingLoaded = true;
}

Transform& CSGUIManager::GetUICanvas(int index, const std::string&) {
    if (!m_IsSettingLoaded && defaultCanvas) return defaultCanvas->transform();
    Transform* layer = index >= 0 && index < int(UICanvas.size()) ? UICanvas[size_t(index)].get() : nullptr;
    return layer ? *layer : transform();
}

void CSGUIManager::AddUIToCanvas(Transform& ui, int index) {
    ui.SetParent(&GetUICanvas(index), Placement::Local);
}

void CSGUIManager::SetCanvasActive(int index, bool active) {
    if (Transform* layer = Layer(index)) layer->sceneObject().SetActive(active);
}
void CSGUIManager::SetTouchActive(bool active, Claim<bool>& claim) {
    if (Transform* layer = Layer(UITouchMaskID)) ClaimSwitch(claim, layer->sceneObject(), !active);
}

void CSGUIManager::SetUIActorActive(bool value) {
    if (!UIActorRoot) return LogWarning("UI Actor Root is null");
    UIActorRoot->sceneObject().SetActive(value);
}

// ---- canvases

void CSGUIManager::SetCanvasRenderModeToCamera(int uiCameraIndex, Canvas* canvas) {
    Camera* camera = UICameras().GetCamera(uiCameraIndex);
    if (!camera || !canvas) return;
    canvas->SetKind(CanvasKind::Camera);
    canvas->SetCamera(camera);
}
void CSGUIManager::SetCanvasCamera(SceneObject* canvasObject, int uiCameraIndex) {
    if (canvasObject) SetCanvasRenderModeToCamera(uiCameraIndex, canvasObject->GetComponent<Canvas>());
}

Canvas* CSGUIManager::GetRenderLayerName(Component* win, int canvasIndex) const {
    if (!win) return nullptr;
    if (canvasIndex < 1 || canvasIndex >= int(UICanvas.size())) return win->GetComponent<Canvas>();
    Transform* layer = UICanvas[size_t(canvasIndex)].get();
    return layer ? layer->sceneObject().GetComponentInChildren<Canvas>() : nullptr;
}

// Claims, since others may show or hide the same canvases meanwhile, or add one above them. Ends earlier claims of `go` and
// of everything below it.
void CSGUIManager::SetCanvases(SceneObject* go, bool enabled) {
    if (!go) return;
    static auto& masked = *new std::vector<std::pair<Ref<SceneObject>, std::vector<Claim<bool>>>>;
    std::erase_if(masked,
                  [&](const auto& each) { return !each.first || each.first->transform().IsChildOf(go->transform()); });
    if (enabled) return;
    std::vector<Claim<bool>>& off = masked.emplace_back(go, std::vector<Claim<bool>>()).second;
    for (Canvas* canvas : go->GetComponentsInChildren<Canvas>()) ClaimSwitch(off.emplace_back(), *canvas, false);
}
void CSGUIManager::MoveCanvases(SceneObject* go, int uiLayer, bool touchable) {
    if (!go) return;
    for (Canvas* canvas : go->GetComponentsInChildren<Canvas>()) {
        canvas->sceneObject().SetLayer(uiLayer);
        if (auto* touches = canvas->GetComponent<GraphicRaycaster>()) touches->SetEnabled(touchable);
    }
}

// ---- toasts and notices

SceneObject* CSGUIManager::ShowText(SceneObject* prefab, const std::string& text) {
    if (!prefab || !defaultCanvas) {
        LogWarning("{} has no {}, so it can't show \"{}\"", name(), prefab ? "default canvas" : "template", text);
        return nullptr;
    }
    SceneObject& shown = Instantiate(*prefab, {.parent = &defaultCanvas->transform()});
    shown.SetActive(true);
    if (auto* area = shown.GetComponent<CSGUITextArea>()) area->SetText(text);
    shown.transform().SetAsLastSibling();
    return &shown;
}
void CSGUIManager::ShowToast(const std::string& text, float delay) {
    SceneObject* shown = ShowText(ToastPrefab.get(), text);
    if (CSGUIToast* toast = shown ? shown->GetComponent<CSGUIToast>() : nullptr) toast->delay = delay;
}
void CSGUIManager::ShowNotify(const std::string& text) {
    ShowText(NotifyPrefab.get(), text);
}

Component* CSGUIManager::GetCustomComponent(const SceneObject& sceneObject, const std::string& componentType) {
    const Type* type = Type::Find(componentType);
    return type ? sceneObject.GetComponent(*type) : nullptr;
}

}  // namespace client
