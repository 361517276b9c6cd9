/*
 * Makes the script classes known to the engine by name, offers some of them to the scripts, and
 * connects two options and the tables' query for skill actions to them.
 */
#include "client/script/ScriptTypes.h"

#include "client/assets/patch/RebootHelper.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/script/CallLuaFunctionBriskBehavior.h"
#include "client/script/LuaHelper.h"
#include "client/script/LuaLooper.h"
#include "client/script/LuaManager.h"
#include "client/script/PlinthConfigLookup.h"
#include "client/script/ReflectionInterface.h"
#include "client/script/TimerHelper.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterScriptTypes() {
    // Names are matched as text at run time, for example by ReflectionInterface::FindType, so
    // changing one here breaks scripts without a compile error.
    Register<CallLuaFunctionBriskBehavior>("Lua.CallLuaFunctionBriskBehavior");
    Leads<CallLuaFunctionBriskBehavior>("name in the scripts", {"functionName"});
    Register<LuaBriskDebugger>("Lua.LuaBriskDebugger");
    Register<LuaHelper>("Lua.LuaHelper");
    Register<LuaLooper>("Lua.LuaLooper");
    Register<LuaManager>("Lua.LuaManager");
    Register<PlinthConfigLookup>("Lua.PlinthConfigLookup");
    // Registered but not offered below: the self-test reaches it by name through
    // ReflectionInterface.
    Register<PrivateReflectionTestObject>("Lua.PrivateReflectionTestObject");
    Register<RebootHelper>("Lua.RebootHelper");
    Register<ReflectionInterface>("Lua.ReflectionInterface");
    Register<TimerHelper>("Lua.TimerHelper");
    OfferToScripts<PlinthConfigLookup>();
    OfferToScripts<RebootHelper>();
    OfferToScripts<ReflectionInterface>();
    OfferToScripts<TimerHelper>();
    AppDataModel_Option::Offer("option.Lua.dumpStack", LuaManager::dumpStack);
    // The option is named after LuaConst, but the variable behind it belongs to LuaManager.
    AppDataModel_Option::Offer("option.LuaConst.enableStepCollect", LuaManager::enableStepCollect);
    PlinthConfigLookup::Install();
}

}  // namespace client
