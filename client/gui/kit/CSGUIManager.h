// The root of the interface: its layers, where windows go, toasts and notices. It sits on "GUI_ROOT" from the first
// scene on; the layers come with the game's own settings.
//
//     Transform* layer = CSGUIManager::Instance()->GetUICanvas(5, "bag");
//     CSGUIManager::Instance()->ShowToast("The bag is full", 2);
#pragma once

#include "client/Common.h"
#include "client/frame/CameraList.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "engine/ui/Canvas.h"

namespace client {

class GUISettings;

class CSGUIManager : public Component {
public:
    std::vector<Ref<Transform>> UICanvas;                        // by their number
    Ref<SceneObject> ToastPrefab, NotifyPrefab, ErrorBoxPrefab;  // a CSGUITextArea on them takes the text
    int UITouchMaskID = 4;                                       // the layer that swallows touches
    Ref<Transform> UIActorRoot, WndTouchMask;
    Ref<Canvas> defaultCanvas;  // until the settings are there; afterwards for toasts and notices

    static CSGUIManager* Instance() { return instance_.get(); }
    static CameraList& UICameras();

    // Takes over the layers and cameras, with all that stands below the settings.
    void Apply(GUISettings& settings);
    // Its own place for a number that no layer has.
    Transform& GetUICanvas(int index, const std::string& windowName = {});
    void AddUIToCanvas(Transform& ui, int index);
    void SetCanvasActive(int index, bool active);
    void SetTouchActive(bool active) { SetCanvasActive(UITouchMaskID, !active); }
    void SetTouchActive(bool active, Claim<bool>& claim);  // for as long as the claim lasts
    Vec2 CanvasScaleValue() const { return mCanvasScaleValue; }

    void ShowToast(const std::string& text, float delay);
    void ShowNotify(const std::string& text);
    void SetUIActorActive(bool value);
    // None for an unknown class, too.
    static Component* GetCustomComponent(const SceneObject& sceneObject, const std::string& componentType);

    // Before one of the interface's cameras. An unknown one changes nothing.
    static void SetCanvasRenderModeToCamera(int uiCameraIndex, Canvas* canvas);
    static void SetCanvasCamera(SceneObject* canvasObject, int uiCameraIndex);
    // Not a name, but the canvas that decides when a window is drawn: its layer's, or its own.
    Canvas* GetRenderLayerName(Component* win, int canvasIndex) const;

    // Of one object and what is active below it.
    static void MaskTargetWindow(SceneObject* go) { SetCanvases(go, false); }
    static void UnMaskTargetWindow(SceneObject* go) { SetCanvases(go, true); }
    static void MaskTargetWindow(SceneObject* go, int uiLayer) { MoveCanvases(go, uiLayer, false); }
    static void UnMaskTargetWindow(SceneObject* go, int uiLayer) { MoveCanvases(go, uiLayer, true); }

    // Whole layers, by the bits of GUIWindowType; see CSGUIMaskManager.
    static int MaskWindow(int maskValue) { return Masks()->MaskWindow(maskValue); }
    static int MaskWindowWithId(int id, int maskValue) { return Masks()->MaskWindowWithId(id, maskValue); }
    static int MaskWindowWithId(int id, const CSGUIMaskManager::Types& windiowType) {
        return Masks()->MaskWindowWithId(id, windiowType);
    }
    static void UnMaskWindow(int maskValue) { Masks()->UnMaskWindow(maskValue); }
    static void UnMaskWindowWithId(int id) { Masks()->UnMaskWindowWithId(id); }

    void Awake() override;

    BOOST_DESCRIBE_CLASS(CSGUIManager, (Component),
                         (UICanvas, ToastPrefab, NotifyPrefab, ErrorBoxPrefab, UITouchMaskID, UIActorRoot, WndTouchMask,
                          defaultCanvas, GetUICanvas, SetCanvasActive, ShowToast, CanvasScaleValue, GetCustomComponent,
                          SetCanvasRenderModeToCamera, (void(SceneObject*))MaskTargetWindow,
                          (void(SceneObject*, int))MaskTargetWindow, (void(SceneObject*))UnMaskTargetWindow,
                          (void(SceneObject*, int))UnMaskTargetWindow, MaskWindow, (int(int, int))MaskWindowWithId,
                          (int(int, const CSGUIMaskManager::Types&))MaskWindowWithId, UnMaskWindow, UnMaskWindowWithId),
                         (), ())

private:
    static Ref<CSGUIMaskManager> Masks() { return CSGUIMaskManager::Instance(); }
    Transform* Layer(int index) const {
        return index >= 0 && index < int(UICanvas.size()) ? UICanvas[size_t(index)].get() : nullptr;
    }
    static void SetCanvases(SceneObject* go, bool enabled);
    static void MoveCanvases(SceneObject* go, int uiLayer, bool touchable);
    SceneObject* ShowText(SceneObject* prefab, const std::string& text);

    static inline Ref<CSGUIManager> instance_;
    Vec2 mCanvasScaleValue = Vec2::one;
    bool m_IsSettingLoaded = false;
};

}  // namespace client
