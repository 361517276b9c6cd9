#include "client/hud/HUDTypes.h"

#include "client/hud/HUDDisplays.h"
#include "client/hud/notices/CSGUIToast.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

void RegisterHUDTypes() {
    Register<CSGUIToast>("CSGUI.CSGUIToast");
    Register<HUDCanvas>("HUDCanvas").Order(LateOrder::CameraReader);
    Register<HUDComponent>("HUDComponent");
    HUDDisplays::Provide(HUDTypeID::Type2D, &HUDCanvas::LinkHUDTarget);
}

}  // namespace client
