/*
 * Connects the client's modules and then runs their registration functions one after the other, in
 * a fixed sequence. It keeps no state and returns nothing, and it doesn't check whether it has run
 * before. The list is written by hand: a module that gains its own registration function needs
 * both its header and its call here.
 */
#include "client/Client.h"

#include "client/action/ActionTypes.h"
#include "client/actor/ActorTypes.h"
#include "client/app/AppTypes.h"
#include "client/app/Connections.h"
#include "client/assets/AssetTypes.h"
#include "client/chat/ChatTypes.h"
#include "client/common/CommonTypes.h"
#include "client/cutscene/CutsceneTypes.h"
#include "client/debug/DebugTypes.h"
#include "client/effects/EffectTypes.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/figures/FigureTypes.h"
#include "client/files/FileTypes.h"
#include "client/frame/FrameTypes.h"
#include "client/gamestate/GameStateTypes.h"
#include "client/gui/GUITypes.h"
#include "client/hud/HUDTypes.h"
#include "client/net/NetTypes.h"
#include "client/render/quality/QualityTypes.h"
#include "client/scene/SceneTypes.h"
#include "client/script/ScriptTypes.h"
#include "client/script_api/ScriptApiTypes.h"
#include "client/steps/StepTypes.h"
#include "client/ui/UITypes.h"

namespace client {

void InstallClient() {
    // Comes before all registrations. Nothing here catches exceptions, so if one of the calls
    // throws, those after it are skipped.
    ConnectModules();
    RegisterFrameTypes();
    RegisterCommonTypes();
    RegisterFileTypes();
    RegisterAssetTypes();
    RegisterNetTypes();
    RegisterScriptTypes();
    RegisterGUITypes();
    RegisterUITypes();
    RegisterHUDTypes();
    RegisterRenderingTypes();
    RegisterSceneTypes();
    RegisterEffectTypes();
    RegisterActorTypes();
    RegisterActionTypes();
    RegisterEntitySettingsTypes();
    RegisterEntityTypes();
    RegisterFigureTypes();
    RegisterStepTypes();
    RegisterGameStateTypes();
    RegisterCutsceneTypes();
    RegisterChatTypes();
    RegisterScriptApiTypes();
    RegisterDebugTypes();
    RegisterAppTypes();
}

}  // namespace client
