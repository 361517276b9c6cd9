#include "client/app/ClientTypes.h"

#include "client/action/ActionTypes.h"
#include "client/actor/ActorTypes.h"
#include "client/app/AppTypes.h"
#include "client/assets/AssetTypes.h"
#include "client/common/CommonTypes.h"
#include "client/effects/EffectTypes.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/files/FileTypes.h"
#include "client/gui/GUITypes.h"
#include "client/net/NetTypes.h"
#include "client/render/quality/ShaderPackage.h"
#include "client/scene/SceneTypes.h"
#include "client/script/ScriptTypes.h"
#include "client/ui/UITypes.h"

namespace client {

void RegisterClientTypes() {
    RegisterActionTypes();
    RegisterActorTypes();
    RegisterAppTypes();
    RegisterAssetTypes();
    RegisterCommonTypes();
    RegisterEffectTypes();
    RegisterEntityTypes();
    RegisterEntitySettingsTypes();
    RegisterFileTypes();
    RegisterGUITypes();
    RegisterNetTypes();
    RegisterSceneTypes();
    RegisterScriptTypes();
    RegisterUITypes();
    ShaderPackage::Install();
}

}  // namespace client
