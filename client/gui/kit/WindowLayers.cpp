// On which layer a window stands, over which others, and which camera shows it.
#include "client/gui/kit/CSGUIManager.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "client/ui/screen/GUISettings.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

// ---- layers

void CSGUIManager::Apply(GUISettings& settings) {
    // Held in a separate vector, since SetParent takes each child away from the settings while the
    // loop runs.
    const std::vector<Transform*> children = settings.transform().children();
    for (Transform* child : children)
        if (child) child->SetParent(&transform(), Placement::Local);
    // Layers are matched by index, and an empty entry keeps what the manager has. With two layers
    // present and settings of A, empty, C, the first becomes A, the second stays and C is
    // appended.
    for (size_t i = 0; i < settings.UICanvas.size(); ++i) {
        const Ref<Transform>& layer = settings.UICanvas[i];
        if (!layer) continue;
        if (i < UICanvas.size())
            UICanvas[i] = layer;
        else
            UICanvas.push_back(layer);
    }
    // Appended after the settings' layers, so that it shifts none of their indices.
    if (defaultCanvas) UICanvas.push_back(&defaultCanvas->transform());
    UITouchMaskID = settings.UITouchMaskID;
    WndTouchMask = settings.WndTouchMask;
    for (const Ref<Camera>& camera : settings.UICameras) UICameras().AddCamera(camera.get());
    auto& saver = sceneObject().GetOrAddComponent<SavePowerModeSet>();
    saver.maskImg = settings.touchMaskButton;
    saver.SetEnabled(true);
    // From here on GetUICanvas follows the index instead of returning the default canvas.
    m_IsSettingLoaded = true;
}

Transform& CSGUIManager::GetUICanvas(int index, const std::string&) {
    // Before the settings are applied the index is ignored if there is a default canvas. Later, a
    // bad index or an empty layer gives the manager's own transform, so callers always have a
    // parent to use.
    if (!m_IsSettingLoaded && defaultCanvas) return defaultCanvas->transform();
    Transform* layer = index >= 0 && index < int(UICanvas.size()) ? UICanvas[size_t(index)].get() : nullptr;
    return layer ? *layer : transform();
}

void CSGUIManager::AddUIToCanvas(Transform& ui, int index) {
    ui.SetParent(&GetUICanvas(index), Placement::Local);
}

void CSGUIManager::SetCanvasActive(int index, bool active) {
    Transform* layer = index >= 0 && index < int(UICanvas.size()) ? UICanvas[size_t(index)].get() : nullptr;
    // No fallback as in GetUICanvas: with a wrong index that would switch off the manager's own
    // object and everything below it.
    if (layer) layer->sceneObject().SetActive(active);
}

// ---- canvases

void CSGUIManager::SetCanvasRenderModeToCamera(int uiCameraIndex, Canvas* canvas) {
    Camera* camera = UICameras().GetCamera(uiCameraIndex);
    // Both are tested before the canvas changes, so it never gets the camera kind without a
    // camera.
    if (!camera || !canvas) return;
    canvas->SetKind(CanvasKind::Camera);
    canvas->SetCamera(camera);
}
void CSGUIManager::SetCanvasCamera(SceneObject* canvasObject, int uiCameraIndex) {
    if (canvasObject) SetCanvasRenderModeToCamera(uiCameraIndex, canvasObject->GetComponent<Canvas>());
}

Canvas* CSGUIManager::GetRenderLayerName(Component* win, int canvasIndex) const {
    if (!win) return nullptr;
    // Index 0 counts as no layer here. With four layers, 1 to 3 search the layer, while -1, 0 and
    // 4 give the window's own canvas.
    if (canvasIndex < 1 || canvasIndex >= int(UICanvas.size())) return win->GetComponent<Canvas>();
    Transform* layer = UICanvas[size_t(canvasIndex)].get();
    return layer ? layer->sceneObject().GetComponentInChildren<Canvas>() : nullptr;
}

void CSGUIManager::SetCanvases(SceneObject* go, bool enabled) {
    if (!go) return;
    // Only the Canvas components are switched; their scene objects stay active.
    for (Canvas* canvas : go->GetComponentsInChildren<Canvas>()) canvas->SetEnabled(enabled);
}
void CSGUIManager::MoveCanvases(SceneObject* go, int uiLayer, bool touchable) {
    if (!go) return;
    for (Canvas* canvas : go->GetComponentsInChildren<Canvas>()) {
        canvas->sceneObject().SetLayer(uiLayer);
        // A canvas without a raycaster still changes its layer.
        if (auto* touches = canvas->GetComponent<GraphicRaycaster>()) touches->SetEnabled(touchable);
    }
}

}  // namespace client
