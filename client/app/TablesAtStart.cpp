// Which data tables are read while the game starts. The others are read on their first use, some ahead while a map
// loads.
#include "client/app/LoadingScript.h"
#include "client/app/MMORPGApplication.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/entity/models/ActorModelModel.h"
#include "client/entity/world/DefineEntityEvalFunction.h"
#include "client/scene/SceneModel.h"
#include "client/scene/paths/TeleportModel.h"
#include "client/ui/sprites/SpriteConfig.h"

namespace client {

void MMORPGApplication::OnBeforePreload() {
    GameEffectMgr::Create().LoadConfigs();
    DefineEntityEvalFunction::Intialize();
}

void LoadingScript::ReadTables() {
    SpriteConfig::Instance().LoadAll();
    SceneModel::InitConfig();
    ActorModelModel::OfferToScripts();
    TeleportModel::Instance().InitData();
}

}  // namespace client
