// The root of the interface: the layers that hold the windows, and toasts and notices. It lies on "GUI_ROOT" from the
// first scene on. The layers are added later: they are part of the template with GUISettings.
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
    std::vector<Ref<Transform>> UICanvas;                        // the layers, by number
    Ref<SceneObject> ToastPrefab, NotifyPrefab, ErrorBoxPrefab;  // templates; their CSGUITextArea shows the text
    int UITouchMaskID = 4;                                       // the layer that blocks touches
    Ref<Transform> UIActorRoot, WndTouchMask;
    Ref<Canvas> defaultCanvas;  // used for everything until the settings are loaded, then for toasts and notices

    static CSGUIManager* Instance() { return instance_.get(); }
    static CameraList& UICameras();

    // Takes over the layers and cameras of the settings, and all objects below them.
    void Apply(GUISettings& settings);
    // Returns the layer with this number, or this object's own transform if there is no such layer.
    Transform& GetUICanvas(int index, const std::string& windowName = {});
    void AddUIToCanvas(Transform& ui, int index);
    void SetCanvasActive(int index, bool active);
    void SetTouchActive(bool active) { SetCanvasActive(UITouchMaskID, !active); }
    void SetTouchActive(bool active, Claim<bool>& claim);  // allows or blocks touches for as long as the claim is held
    Vec2 CanvasScaleValue() const { return mCanvasScaleValue; }

    void ShowToast(const std::string& text, float delay);
    void ShowNotify(const std::string& text);
    void SetUIActorActive(bool value);
    // Returns the object's component of this class, or null if it has none or the class is unknown.
    static Component* GetCustomComponent(const SceneObject& sceneObject, const std::string& componentType);

    // Assigns one of the interface's cameras to a canvas. Does nothing if there is no such camera.
    static void SetCanvasRenderModeToCamera(int uiCameraIndex, Canvas* canvas);
    static void SetCanvasCamera(SceneObject* canvasObject, int uiCameraIndex);
    // Returns the canvas that determines the window's drawing order: that of its layer, or its own.
    Canvas* GetRenderLayerName(Component* win, int canvasIndex) const;

    // Disable and enable all canvases of an object and its active children, or move them to another layer.
    static void MaskTargetWindow(SceneObject* go) { SetCanvases(go, false); }
    static void UnMaskTargetWindow(SceneObject* go) { SetCanvases(go, true); }
    static void MaskTargetWindow(SceneObject* go, int uiLayer) { MoveCanvases(go, uiLayer, false); }
    static void UnMaskTargetWindow(SceneObject* go, int uiLayer) { MoveCanvases(go, uiLayer, true); }

    // These hide whole layers, given as bits of GUIWindowType; see CSGUIMaskManager.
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
