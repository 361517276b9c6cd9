// The layers, cameras and materials of the user interface. This component belongs to a template that the scripts
// instantiate; it passes its settings to CSGUIManager when it awakes.
#pragma once

#include "client/Common.h"
#include "client/gui/display/SpriteMaterials.h"
#include "engine/render/Camera.h"
#include "engine/ui/controls/Button.h"

namespace client {

class GUISettings : public Component {
public:
    std::vector<Ref<Transform>> UICanvas;
    std::vector<Ref<Camera>> UICameras;
    int UITouchMaskID = 4;
    Ref<Transform> UIActorRoot;
    int toastCanvasIndex = 10;
    Ref<Transform> WndTouchMask;
    Ref<Button> touchMaskButton;
    std::vector<Strong<Material>> GUIMaterials;
    Strong<CSGUISpriteMaterialGroup> m_CSGUISpriteMaterialGroup;

    static GUISettings* Instance() { return instance_.get(); }
    CSGUISpriteMaterialGroup* spriteMaterialGroup() const { return m_CSGUISpriteMaterialGroup.get(); }
    void Awake() override;

    BOOST_DESCRIBE_CLASS(GUISettings, (Component),
                         (UICanvas, UICameras, UITouchMaskID, UIActorRoot, toastCanvasIndex, WndTouchMask,
                          touchMaskButton, GUIMaterials, m_CSGUISpriteMaterialGroup),
                         (), ())

private:
    static inline Ref<GUISettings> instance_;
};

// Copies the scaling of the first canvas layer to all others except the last when InitCanvasScaler is called. Must be
// on the same object as GUISettings.
class InitCanvasScalerScript : public Component {
public:
    void InitCanvasScaler();
    BOOST_DESCRIBE_CLASS(InitCanvasScalerScript, (Component), (InitCanvasScaler), (), ())
};

}  // namespace client
