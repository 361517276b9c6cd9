#include "client/effects/EffectTypes.h"

#include "client/effects/addons/DrawCardEffect.h"
#include "client/effects/addons/EM_Look.h"
#include "client/effects/addons/EM_ParticleMoveToward.h"
#include "client/effects/addons/EM_RotateAroundWithEasyTouch.h"
#include "client/effects/addons/EM_ShakeCamera.h"
#include "client/effects/addons/EM_Trails.h"
#include "client/effects/addons/EffectModifierFade.h"
#include "client/effects/addons/HeightDissolve.h"
#include "client/effects/addons/PostEffectAnimator.h"
#include "client/effects/addons/SmallEffects.h"
#include "client/effects/flight/EffectMoveLineRenderer.h"
#include "client/effects/flight/EffectMoves.h"
#include "client/effects/material/MaterialConfig.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/effects/material/MaterialGroupSwitcher.h"
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/effects/play/HowEffectsEnd.h"
#include "client/effects/play/IdleEffectGroupData.h"
#include "client/effects/play/SharedEffects.h"
#include "client/effects/play/SortOrderedRenderAgent.h"
#include "client/effects/play/UIEffectController.h"
#include "client/effects/sound/SoundManager.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "engine/core/Leads.h"
#include "engine/core/NamedOperation.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

static void RegisterPlay() {
    // these fields aren't columns of the table, but scripts may set them in rows that they create
    Register<effectconfig>("effectconfig").Saved("lifetime", "groupName");
    Register<AlarmRegionController>("AlarmRegionController");
    Register<EffectAlarmRegion>("EffectAlarmRegion");
    Register<EffectObject>("EffectObject");
    Register<GameEffectMgr>("GameEffectMgr");
    Register<ParticleSystemAnimatorController>("ParticleSystemAnimatorController");
    Register<ParticleSystemArrowController>("ParticleSystemArrowController");
    Register<ParticleSystemController>("ParticleSystemController")
        .Ignored("effectDurationType", "customLifeTime", "m_PostEffectAndCameraEffectNodes");
    AddOperation<&ParticleSystemController::PauseParticleSystems>("PauseParticleSystems");
    AddOperation<&ParticleSystemController::ResumeParticleSystems>("ResumeParticleSystems");
    Register<ParticleSystemControllerLOD>("ParticleSystemControllerLOD");
    Register<ParticleSystemLifeController>("ParticleSystemLifeController");
    Register<ParticleSystemLifeFader>("ParticleSystemLifeFader");
    Register<ParticleSystemLoopController>("ParticleSystemLoopController");
    Register<RefHolderParticle>("RefHolderParticle");
    Register<SingletonEffectController>("SingletonEffectController");
    Register<SortOrderedRenderAgent>("SortOrderedRenderAgent").Ignored("TestRoot");
    OfferToScripts<SortOrderedRenderAgent>();
    Register<UIEffectChecker>("UIEffectChecker");
    Register<UIEffectMark>("UIEffectMark");
}

static void RegisterFlight() {
    Register<EffectBallisticsDrawPoint>("EffectBallisticsDrawPoint");
    Register<EffectLineRender>("EffectLineRender");
    Register<EffectMove2PointsDirection>("EffectMove2PointsDirection");
    Register<EffectMoveAttach>("EffectMoveAttach");
    Register<EffectMoveLineRenderer>("EffectMoveLineRenderer");
    Register<EffectMovePath>("EffectMovePath");
    Register<EffectMovePathAttach>("EffectMovePathAttach");
    Register<ParabolicBase>("ParabolicBase");
}

static void RegisterAddons() {
    Register<CameraAnimator>("CameraAnimator");
    Register<EffectSound>("EffectSound");
    Leads<EffectSound>("sound", {"soundID"});
    Register<EffectStateMachineBehaviour>("EffectStateMachineBehaviour");
    Register<DrawCardEffect>("DrawCardEffect");
    Register<EffectModifierFade>("EffectModifierFade");
    Register<GameEffectPoolStateChecker>("GameEffectPoolStateChecker").Ignored("isInNomal", "isReadNomal");
    Register<EffectModifierFadeLoop>("EffectModifierFadeLoop");
    Register<EffectTestComponent>("EffectTestComponent");
    Register<EM_HeightDissolveController>("EM_Motion.HeightDissolve.EM_HeightDissolveController")
        .Ignored("m_OriginalMaterialArray");
    Register<EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture>(
        "EM_Motion.HeightDissolve.EM_GenerateParticleSystemSkinMeshShapeWorldClipTexture")
        .Ignored("m_WriteTexturePathEditor", "m_RuntimeClipTextureFileEditor", "m_AnimatorTimeEditor", "m_TexelSize");
    Register<EM_OriginalAssets>("EM_Motion.EM_OriginalAssets");
    Register<EM_AttachNodeToMapCamera>("EM_Motion.EM_AttachNodeToMapCamera");
    Register<EM_Attract>("EM_Motion.EM_Attract");
    Register<EM_DelayEnable>("EM_Motion.EM_DelayEnable");
    Register<EM_DelayEnableTrailRenderers>("EM_Motion.EM_DelayEnableTrailRenderers");
    Register<EM_DissolveInout>("EM_Motion.EM_DissolveInout");
    Register<EM_MaterialSwitcher>("EM_Motion.EM_MaterialSwitcher");
    Register<EM_ParticleMoveToward>("EM_Motion.EM_ParticleMoveToward");
    Register<EM_PostEffect>("EM_Motion.EM_PostEffect");
    Register<EM_RotateAroundWithEasyTouch>("EM_RotateAroundWithEasyTouch");
    Register<EM_RotateThis>("EM_Motion.EM_RotateThis");
    Register<EM_RotationLocker>("EM_Motion.EM_RotationLocker");
    Register<EM_ScaleByNormal>("EM_Motion.EM_ScaleByNormal");
    Register<EM_ShakeCamera>("EM_Motion.EM_ShakeCamera");
    Register<EM_ShakeCameraDOTween>("EM_Motion.EM_ShakeCameraDOTween");
    Register<EM_TrailRenderersPositionGuard>("EM_Motion.EM_TrailRenderersPositionGuard");
    Register<EM_WorldPositionToScreenUV>("EM_Motion.EM_WorldPositionToScreenUV");
    Register<MaterialPropertyModifilier>("Addons.MaterialPropertyModifilier");
    Register<MaterialShaderPassProperty>("Addons.MaterialShaderPassProperty");
    Register<PostEffectAnimator>("PostEffectAnimator");
    Register<PostEffectAnimatorCameraScript>("PostEffectAnimatorCameraScript");
    Register<PostEffectAnimatorEditorNode>("PostEffectAnimatorEditorNode");
}

void RegisterEffectTypes() {
    RegisterAddons();
    RegisterPlay();
    RegisterFlight();
    Register<SoundManager>("GameCore.SoundManager");
    Register<MaterialConfig>("MaterialConfig");
    Leads<IdleEffectGroup::Effect>("attachment point", {"HPName"});
    Leads<MaterialConfig>("shader property", {"materialWeightName"});
    Leads<MaterialConfigData>("shader property", {"texturesFromMainMaterial"});
    Register<MaterialConfigLoader>("MaterialConfigLoader");
    Register<RendererMaterialConfigRemapping>("RendererMaterialConfigRemapping");
    Register<RendererSettingsConfigAsset>("RendererSettingsConfigAsset");
    Register<EffectMaterialGroup>("MaterialGroup").Ignored("MaterialArray");
    Register<MaterialGroupSwitcher>("MaterialGroupSwitcher");
    Register<MaterialKeyword>("MaterialKeyword").Ignored("m_renderer");
    Register<MaterialSwitcher>("MaterialSwitcher");
    AppDataModel_Option::Offer("option.GameEffectMgr.SyncLoad", GameEffectMgr::syncLoadFlag);
}

}  // namespace client
