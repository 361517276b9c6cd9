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

void BottomMsgTip::Pause() {
    if (CSGUIMaskManager* masks = CSGUIMaskManager::Instance())
        masks->MaskWindowWithId(instanceId(), int(GUIWindowType::BottomMsgTip));
}
void BottomMsgTip::Resume() {
    if (CSGUIMaskManager* masks = CSGUIMaskManager::Instance()) masks->UnMaskWindowWithId(instanceId());
}

}  // namespace client
