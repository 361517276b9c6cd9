/*
 * Makes the client's C++ classes and enums known to the script engine, in two functions that are
 * plain runs of binding calls. Neither function calls the other or keeps any state here. The
 * caller has to run both before scripts can use everything that is listed.
 */
#include "client/script_api/ScriptBindings.h"

#include "client/app/AppTypes.h"
#include "client/entity/world/EntityDefines.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/OptionInterface.h"
#include "client/gui/GUITypes.h"
#include "client/net/NetTypes.h"
#include "client/scene/MapHelper.h"
#include "client/scene/SceneDefault.h"
#include "client/script/EngineClasses.h"
#include "client/script/GameCore_MsgDispatcher_EventHandler_Event.h"
#include "client/script/PlinthConfigLookup.h"
#include "client/script/RebootHelper.h"
#include "client/script/ReflectionInterface.h"
#include "client/script/TimerHelper.h"
#include "client/script_api/ActionEvalInterface.h"
#include "client/script_api/ApplicationInterface.h"
#include "client/script_api/MessageInterface.h"
#include "client/script_api/ResourceHelper.h"
#include "engine/lua/ScriptClass.h"

namespace client {

void BindHostClasses() {
    BindEngineClasses();
    BindClass<AppDataModel>();
    BindClass<ApplicationStateController>();
    BindClass<ReflectionInterface>();
    // Enums are bound with their name as text, while classes are given by type alone, so renaming
    // an enum in C++ doesn't change this string.
    BindEnum<GlobalEventType>("GlobalEventType");
    BindEnum<eApplicationState>("eApplicationState");
}

void BindGameClasses() {
    // The first three calls go through functions of their own; the lines after them bind one class
    // each.
    BindAppClasses();
    BindGUIClasses();
    BindNetTypes();
    BindClass<ActionEvalInterface>();
    BindClass<ApplicationInterface>();
    BindClass<EntityDefines>();
    BindClass<MemoryInterface>();
    BindClass<MessageInterface>();
    BindClass<MapHelper>();
    BindClass<OptionInterface>();
    BindClass<PlinthConfigLookup>();
    BindClass<RebootHelper>();
    BindClass<ResourceHelper>();
    BindClass<SceneDefault>();
    BindClass<TimerHelper>();
}

}  // namespace client
