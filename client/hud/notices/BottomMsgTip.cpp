#include "client/hud/notices/BottomMsgTip.h"

#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/masks/GUIWindowType.h"

namespace client {

void BottomMsgTip::Awake() {
    instance_ = this;
    Canvas* canvas = GetComponent<Canvas>();
    if (!canvas) return;
    CSGUIManager::SetCanvasRenderModeToCamera(uiCameraIndex, canvas);
    canvas->SetSortingLayerName("CanvasBottom");
}

void BottomMsgTip::Hide(const bool& paused) {
    CSGUIMaskManager* masks = CSGUIMaskManager::Instance();
    if (!masks) return;
    paused ? void(masks->MaskWindowWithId(instanceId(), int(GUIWindowType::BottomMsgTip)))
           : masks->UnMaskWindowWithId(instanceId());
}

}  // namespace client
