#include "client/render/shadow/ShadowTypes.h"

#include "client/frame/config/AppDataModel_Option.h"
#include "client/render/shadow/DepthRenderer.h"
#include "client/render/shadow/MobileShadowMapManager.h"
#include "client/render/shadow/ShadowBlur.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/render/shadow/ShadowNodeManager.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

void RegisterShadowTypes() {
    Register<DepthRenderer>("MobileShadowMap.DepthRenderer");
    Register<DepthRendererRenderListSetter>("MobileShadowMap.DepthRendererRenderListSetter");
    Register<EnableMobileShadowMapBehaviour>("MobileShadowMap.EnableMobileShadowMapBehaviour")
        .Ignored("m_ShadowAnchor");
    Register<EnableMobileShadowMapBehaviourGroup>("MobileShadowMap.EnableMobileShadowMapBehaviourGroup");
    Register<MobileShadowLight>("MobileShadowMap.MobileShadowLight");
    Register<MobileShadowMapBehaviour>("MobileShadowMap.MobileShadowMapBehaviour");
    Register<MobileShadowMapManager>("MobileShadowMap.MobileShadowMapManager");
    Register<ProjectShadowMapSceneConfig>("SceneRender.ProjectShadowMapSceneConfig");
    Register<ShadowBlur>("SceneRender.ShadowBlur");
    Register<ShadowMgr>("SceneRender.ShadowMgr").Order(LateOrder::CameraReader);
    Register<ShadowNodeManager>("SceneRender.ShadowNodeManager").Ignored("m_ReplacementShaderTag");
    Register<ShadowReceiver>("R4OSupport.SceneRender.ShadowReceiver");
    AppDataModel_Option::Offer<int>(
        "option.QualityOption.shadowType",
        {.setOptionCallback =
             [](int type) {
                 if (ShadowMgr* shadows = ShadowMgr::Instance()) shadows->SetShadowType(ProjectorShadowType(type));
             }},
        [] { return ShadowMgr::Instance() ? int(ShadowMgr::Instance()->shadowType()) : 0; });
}

}  // namespace client
