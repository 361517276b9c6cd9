#include "client/script_api/ScriptApiTypes.h"

#include "client/script/GameCore_MsgDispatcher_EventHandler_Event.h"
#include "client/script_api/ActionEvalInterface.h"
#include "client/script_api/ApplicationInterface.h"
#include "client/script_api/HUDHelpers.h"
#include "client/script_api/MessageInterface.h"
#include "client/script_api/ResourceHelper.h"
#include "client/script_api/SceneInterface.h"
#include "client/script_api/SkillInterface.h"
#include "client/script_api/entity/EntityInterface.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterScriptApiTypes() {
    Register<ActionEvalInterface>("Lua.ActionEvalInterface");
    Register<ApplicationInterface>("Lua.ApplicationInterface");
    Register<HUDHelpersTester>("HUDHelpersTester");
    Register<MemoryInterface>("Lua.MemoryInterface");
    Register<MessageInterface>("Lua.MessageInterface");
    Register<ResourceHelper>("Lua.ResourceHelper").Defaults("UpdateManager_InitPackInfo", nullptr);
    Register<SceneInterface>("Lua.SceneInterface");
    Register<SkillInterface>("Lua.SkillInterface");
    EntityInterface::OfferToScripts();
    OfferToScripts<ActionEvalInterface>();
    OfferToScripts<ApplicationInterface>();
    OfferToScripts<MemoryInterface>();
    OfferToScripts<MessageInterface>();
    OfferToScripts<ResourceHelper>();
    OfferToScripts<SkillInterface>();
    OfferToScripts<SceneInterface>();
}

}  // namespace client
