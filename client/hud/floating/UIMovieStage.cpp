#include "client/hud/floating/UIMovieStage.h"

#include "client/hud/floating/CSGUIHUDTextCanvas.h"

namespace client {

void UIMovieStage::OnDestroy() {
    CSGUIHUDTextCanvas* texts = CSGUIHUDTextCanvas::Instance();
    if (!texts) return;
    for (CSGUIHUDController* each : sceneObject().GetComponentsInChildren<CSGUIHUDController>())
        each->transform().SetParent(&texts->transform(), Placement::Local);
}

}  // namespace client
