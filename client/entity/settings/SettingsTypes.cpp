#include "client/entity/settings/SettingsTypes.h"

#include "client/actor/model/ActorModelConfig.h"
#include "client/common/BehaviorCalls.h"
#include "client/entity/settings/BehaviorTreeProxy.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/settings/RefreshAllBodyPartsConfig.h"
#include "client/render/quality/EntityQuality.h"
#include "engine/core/Leads.h"
#include "engine/core/Type.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterEntitySettingsTypes() {
    Register<BehaviorTreeProxy>("BehaviorTreeProxy");
    AddBehaviorCalls<BehaviorTreeProxy>();
    OfferToScripts<BehaviorTreeProxy>();
    Register<AnimatorActionConfig>("ConfigData.AnimatorActionConfig");
    Register<CommandConfig>("ConfigData.CommandConfig");
    Register<EntityConfig>("EntityConfig").Ignored("BodyPartEntityAttrMappingAsset");
    Leads<EntityBodyPartLoadConfig>("table", {"bodyConfig"});
    Leads<EntityBodyPartLoadConfigFile>("table", {"bodyFile"});
    Leads<BoatConfig>("sound", {"soundID"});
    Leads<FootEffectInfo>("effect", {"effectID"});
    Register<EntityEffectQualityData>("ConfigData.EntityEffectQualityData");
    Register<EntityLODSettingData>("ConfigData.EntityLODSettingData").Ignored("gizmosColor");
    Register<EntityLODSettingDataGroup>("ConfigData.EntityLODSettingDataGroup");
    Register<EntityQualityConfigAsset>("ConfigData.EntityQualityConfigAsset");
    Register<RefreshAllBodyPartsModuleConfigAsset>("ConfigData.RefreshAllBodyPartsModuleConfigAsset");
}

}  // namespace client
