#include "client/script/ScriptTypes.h"

#include "client/app/GameModeManager.h"
#include "client/app/StartSteps.h"
#include "client/frame/Looper.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/OptionInterface.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "client/scene/MapHelper.h"
#include "client/script/CallLuaFunctionBriskBehavior.h"
#include "client/script/LuaHelper.h"
#include "client/script/LuaLooper.h"
#include "client/script/LuaManager.h"
#include "client/script/PlinthConfigLookup.h"
#include "client/script/RebootHelper.h"
#include "client/script/ReflectionInterface.h"
#include "client/script/TimerHelper.h"
#include "client/script_api/ApplicationInterface.h"
#include "client/script_api/HUDHelpers.h"
#include "client/script_api/MessageInterface.h"
#include "client/script_api/ResourceHelper.h"
#include "client/script_api/ScriptEventInterface.h"

namespace client {

static void ProvideStartSteps() {
    StartSteps::Provide("LuaManager::ReadConfig",
                        [] { LuaManager::dumpStack = AppDataModel::AppConfig_GetBool("log.dumpStack", true); });
    StartSteps::Provide("LuaManager::ReadSources", [] {
        LuaManager::lua_from_bundle = AppDataModel::AppConfig_GetBool("lua_from_bundle", true);
        LuaManager::enableLuaLooper = AppDataModel::AppConfig_GetBool("enableLuaLooper", true);
    });
    StartSteps::Provide("LuaManager::Create", [] { LuaManager::Create(ManagerRoot::GetOrCreate().transform()); });
    StartSteps::Provide("ScriptEventInterface::AddToLua",
                        [] { LuaManager::Singleton()->AddLuaReference(ScriptEventInterface::Instance()); });
    StartSteps::Provide("LuaManager::CollectGarbage", [] { MemoryInterface::GC_Collect(); });
    StartSteps::Provide("MemoryInterface::OnLowMemory", MemoryInterface::OnLowMemory);
    StartSteps::Provide("GameModeManager::OnApplicationLoading",
                        [] { GameModeManager::Instance()->OnApplicationLoading(); });
    PCKeyBoard_PCZuJian::runLua = [](const std::string& chunk) {
        LuaManager* host = LuaManager::Singleton();
        if (host && host->IsLuaStateReady()) ScriptState::current().Run(chunk, "key");
    };
    GameModeManager::ProvideListener("TimerHelper", [] { return TimerHelper::Instance(); });
    AppDataModel_Option::Offer("option.Lua.dumpStack", LuaManager::dumpStack);
    AppDataModel_Option::Offer("option.LuaConst.enableStepCollect", LuaManager::enableStepCollect);
}

void RegisterScriptTypes() {
    Register<ApplicationInterface>("Lua.ApplicationInterface");
    Register<ARPGMode>("ARPGMode");
    Register<CallLuaFunctionBriskBehavior>("Lua.CallLuaFunctionBriskBehavior");
    Register<GameMode>("GameMode");
    Register<GameModeManager>("GameModeManager");
    Register<HUDHelpersTester>("HUDHelpersTester");
    Register<LuaBriskDebugger>("Lua.LuaBriskDebugger");
    Register<LuaHelper>("Lua.LuaHelper");
    Register<LuaLooper>("Lua.LuaLooper");
    Register<LuaManager>("Lua.LuaManager");
    Register<MemoryInterface>("Lua.MemoryInterface");
    Register<MessageInterface>("Lua.MessageInterface");
    Register<OptionInterface>("Lua.OptionInterface");
    Register<PlinthConfigLookup>("Lua.PlinthConfigLookup");
    Register<PrivateReflectionTestObject>("Lua.PrivateReflectionTestObject");
    Register<RebootHelper>("Lua.RebootHelper");
    Register<MapHelper>("Lua.MapHelper");
    Register<ResourceHelper>("Lua.ResourceHelper").Defaults("UpdateManager_InitPackInfo", nullptr);
    Register<ReflectionInterface>("Lua.ReflectionInterface");
    Register<TimerHelper>("Lua.TimerHelper");
    ProvideStartSteps();
    PlinthConfigLookup::Install();
}

}  // namespace client
