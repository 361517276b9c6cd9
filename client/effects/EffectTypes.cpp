#include "client/effects/EffectTypes.h"

#include "client/effects/flight/EffectMoveLineRenderer.h"
#include "client/effects/flight/EffectMoves.h"
#include "client/effects/material/MaterialGroupSwitcher.h"
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/effects/play/ParticleControllers.h"
#include "client/effects/play/SharedEffects.h"
#include "client/frame/config/AppDataModel_Option.h"

namespace client {

static void RegisterPlay() {
    Register<EffectAlarmRegion>("EffectAlarmRegion");
    Register<EffectObject>("EffectObject");
    Register<GameEffectMgr>("GameEffectMgr");
    Register<ParticleSystemAnimatorController>("ParticleSystemAnimatorController");
    Register<ParticleSystemArrowController>("ParticleSystemArrowController");
    Register<ParticleSystemController>("ParticleSystemController");
    Register<ParticleSystemControllerLOD>("ParticleSystemControllerLOD");
    Register<ParticleSystemLifeController>("ParticleSystemLifeController");
    Register<ParticleSystemLifeFader>("ParticleSystemLifeFader");
    Register<ParticleSystemLoopController>("ParticleSystemLoopController");
    Register<RefHolderParticle>("RefHolderParticle");
    Register<SingletonEffectController>("SingletonEffectController");
}

static void RegisterFlight() {
    Register<EffectLineRender>("EffectLineRender");
    Register<EffectMove2PointsDirection>("EffectMove2PointsDirection");
    Register<EffectMoveAttach>("EffectMoveAttach");
    Register<EffectMoveLineRenderer>("EffectMoveLineRenderer");
    Register<EffectMovePath>("EffectMovePath");
    Register<EffectMovePathAttach>("EffectMovePathAttach");
    Register<ParabolicBase>("ParabolicBase");
}

void RegisterEffectTypes() {
    RegisterPlay();
    RegisterFlight();
    Register<MaterialGroupSwitcher>("MaterialGroupSwitcher");
    Register<MaterialKeyword>("MaterialKeyword");
    Register<MaterialSwitcher>("MaterialSwitcher");
    AppDataModel_Option::Offer("option.GameEffectMgr.SyncLoad", GameEffectMgr::syncLoadFlag);
}

}  // namespace client
