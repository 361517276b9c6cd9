#include "client/hud/HUDTypes.h"

#include "client/frame/config/AppDataModel_Option.h"
#include "client/gui/kit/ChildOperations.h"
#include "client/hud/HUDDisplays.h"
#include "client/hud/boss/CSGUIBossHPBar.h"
#include "client/hud/floating/CSGUIHUDPassiveSkill.h"
#include "client/hud/floating/CSGUIHUDText.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/floating/CSGUIHUDTextCanvasAuditingMode.h"
#include "client/hud/floating/UIMovieStage.h"
#include "client/hud/notices/NoticeTypes.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/hud/overhead/NameStepsUp.h"
#include "client/hud/world/HUD3DComponentManager.h"
#include "client/hud/world/HUD3DComponentProgressBar.h"
#include "client/hud/world/HUD3DEffectLoader.h"
#include "client/hud/world/HUD3DQuad.h"
#include "engine/core/Leads.h"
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
    Register<HUDName>("HUDName");
    Register<NameStepsUp>("NameStepsUp").Order(LateOrder::CameraReader + 1);
    RegisterNoticeTypes();
    Register<CSGUIBossHPBar>("CSGUI.CSGUIBossHPBar").Ignored("m_EnterSlowAnimation");
    Register<CSGUIHUDEntryName>("CSGUI.CSGUIHUDEntryName");
    Register<UIMovieStage>("CSGUI.UIMovieStage");
    Register<HUD3DBillboardConstraintLateUpdate>("HUD3DBillboardConstraintLateUpdate").Order(LateOrder::CameraReader);
    Register<HUD3DComponent>("HUD3DComponent").Ignored("m_EnableDebugTxt");
    Register<HUD3DComponent2DTitle>("HUD3DComponent2DTitle").Ignored("m_MeshFilter");
    Register<HUD3DComponent2DTitleAsset>("HUD3DComponent2DTitleAsset");
    Register<HUD3DComponentManager>("HUD3DComponentManager").Order(LateOrder::CameraReader);
    Register<HUD3DComponentProgressBar>("HUD3DComponentProgressBar")
        .Ignored("m_BackgroundSprite", "m_Layer0Sprite", "m_Layer1Sprite", "m_ProgressDirectionUpward");
    Register<HUD3DComponentProgressBarStyle>("HUD3DComponentProgressBarStyle");
    Register<HUD3DEffectLoader>("HUD3DEffectLoader");
    Leads<HUD3DEffectLoader>("effect", {"preLoadEffectID"});
    Register<HUD3DElementInfo>("HUD3DElementInfo");
    Register<HUD3DElementRuntimeInfo>("HUD3DElementRuntimeInfo");
    Register<HUD3DQuad>("HUD3DQuad");
    OfferToScripts<CSGUIBossHPBar>();
    OfferToScripts([] {
        ChildOperations widget;
        widget.Add("SetChildBossHPBar", &CSGUIBossHPBar::InitValue);
        widget.Add(
            "SetChildBossHPBar", +[](CSGUIBossHPBar& bar, double val, double maxHP, bool isSpeed, double speedVal) {
                bar.SetValue(val, maxHP, isSpeed, speedVal, false);
            });
    });
    OfferToScripts([] {
        BindClass<CSGUIHUDTextCanvas>({}, [](script::ClassBinding& canvas) {
            script::AddProperty<&CSGUIHUDTextCanvas::Instance>(canvas, "Instance");
        });
    });
    AppDataModel_Option::Offer("option.CSGUI.CSGUIHUDTextCanvasAuditingMode.auditingMode",
                               CSGUIHUDTextCanvasAuditingMode::auditingMode);
    HUDDisplays::Provide(HUDTypeID::Type2D, &HUDCanvas::LinkHUDTarget);
    HUDDisplays::Provide(HUDTypeID::Type3D, &HUD3DComponentManager::LinkActor);
}

}  // namespace client
