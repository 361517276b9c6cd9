#include "client/hud/HUDTypes.h"

#include "client/frame/config/AppDataModel_Option.h"
#include "client/hud/HUDDisplays.h"
#include "client/hud/floating/CSGUIHUDPassiveSkill.h"
#include "client/hud/floating/CSGUIHUDText.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/floating/CSGUIHUDTextCanvasAuditingMode.h"
#include "client/hud/notices/NoticeTypes.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

void RegisterHUDTypes() {
    Register<CSGUIHUDController>("CSGUI.CSGUIHUDController");
    Register<CSGUIHUDControllerAuditing>("CSGUI.CSGUIHUDControllerAuditing");
    Register<CSGUIHUDPassiveSkill>("CSGUI.CSGUIHUDPassiveSkill");
    Register<CSGUIHUDSpriteText>("CSGUI.CSGUIHUDSpriteText");
    Register<CSGUIHUDText>("CSGUI.CSGUIHUDText");
    Register<CSGUIHUDTextCanvas>("CSGUI.CSGUIHUDTextCanvas");
    Register<CSGUIHUDTextCanvasAuditingMode>("CSGUI.CSGUIHUDTextCanvasAuditingMode");
    Register<HUDCanvas>("HUDCanvas").Order(LateOrder::CameraReader);
    Register<HUDComponent>("HUDComponent");
    RegisterNoticeTypes();
    OfferToScripts([] {
        BindClass<CSGUIHUDTextCanvas>({}, [](script::ClassBinding& canvas) {
            script::AddProperty<&CSGUIHUDTextCanvas::Instance>(canvas, "Instance");
        });
    });
    AppDataModel_Option::Offer("option.CSGUI.CSGUIHUDTextCanvasAuditingMode.auditingMode",
                               CSGUIHUDTextCanvasAuditingMode::auditingMode);
    HUDDisplays::Provide(HUDTypeID::Type2D, &HUDCanvas::LinkHUDTarget);
}

}  // namespace client
