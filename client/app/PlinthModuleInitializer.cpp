/*
 * Brings up the modules one after another in a single coroutine: updates, base managers, asset
 * bundles, data and finally Lua. Steps that depend on the platform go through the initializer
 * object, while the others are the same everywhere. The configuration must be loaded before, since
 * it decides whether start-up bundles are used and where Lua and the tables come from.
 */
#include "client/app/PlinthModuleInitializer.h"

#include "client/app/GameModeManager.h"
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/chat/service/ChatInterface.h"
#include "client/chat/voice/GVoiceCompoment.h"
#include "client/chat/voice/XunFeiCompoment.h"
#include "client/entity/player/PlayerInput.h"
#include "client/files/DataLoader.h"
#include "client/frame/Looper.h"
#include "client/frame/config/AppDataModel.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/script/LuaManager.h"
#include "client/script/TimerHelper.h"
#include "client/script_api/ScriptEventInterface.h"

namespace client {

// Takes the initializer as a shared pointer by value: the coroutine keeps its own copy, so the
// object lives until the last step even if the caller lets go of it. Each step is logged before it
// starts, so the last line in the log names the step that was running.
Sequence PlinthModuleInitializer::InitializeModules(std::shared_ptr<PlinthModuleInitializer> self) {
    self->Log("InitializeModules.Begin");
    self->Log("InitializeUpdateManager");
    co_await self->InitializeUpdateManager();

    self->Log("InitializeBaseManagers");
    InitializeBaseManagers();
    co_await NextFrame();

    self->Log("InitializeAssetBundleLoader");
    AssetBundleWWWLoader::Initialize();
    co_await AssetBundleCacheManager::Initialize();

    self->Log("InitializeDataLoader");
    // ReadDataSources also sets the switches of DataLoader and LuaManager, so it must run before
    // the Lua manager is created, even if no bundle is loaded.
    if (self->ReadDataSources()) {
        self->LoadStartupBundles();
        co_await NextFrame();
    }

    self->Log("InitializeLua");
    LuaManager::Create(ManagerRoot::GetOrCreate().transform());
    LuaManager::Singleton()->AddLuaReference(ScriptEventInterface::Instance());
    co_await NextFrame();
    self->Log("InitializeModules.End");
}

void PlinthModuleInitializer::InitializeBaseManagers() {
    SceneObject& managers = SceneObject::Create("[Runtime]GameModeManager");
    // The hub only collects game modes that were added before it.
    managers.AddComponent<ARPGMode>().GameModeName = "arpg";
    managers.AddComponent<GameModeManager>();
    managers.AddComponent<TimerHelper>();
    managers.AddComponent<ChatInterface>();
    managers.AddComponent<GVoiceCompoment>();
    managers.AddComponent<XunFeiCompoment>();
    managers.AddComponent<PlayerInput>();
    managers.AddComponent<CSGUIMaskManager>();
    managers.KeepAcrossScenes();
}

bool PlinthModuleInitializer::ReadDataSources() {
    DataLoader::loadFromBundle = AppDataModel::GetDataFromBundle();
    LuaManager::lua_from_bundle = AppDataModel::AppConfig_GetBool("lua_from_bundle", true);
    LuaManager::enableLuaLooper = AppDataModel::AppConfig_GetBool("enableLuaLooper", true);
    // Both sources must be bundles: if the tables come from bundles but Lua doesn't, the result is
    // false and the start-up bundles are skipped.
    if (DataLoader::loadFromBundle && LuaManager::lua_from_bundle) return true;
    Log(fmt::format("start-up bundles are skipped: data_from_bundle = {}, lua_from_bundle = {}",
                    DataLoader::loadFromBundle, LuaManager::lua_from_bundle));
    return false;
}

// An empty coroutine, which gives the caller something to await when there is no update manager.
static Sequence NothingToDo() {
    co_return;
}

// An ordinary function that returns a sequence: the callbacks are connected at the call, before
// the update manager's own initialization is awaited.
Sequence PlinthModuleInitializer_MobileAndPC::InitializeUpdateManager() {
    Ref<UpdateManager> updates = UpdateManager::Instance();
    if (!updates) return NothingToDo();
    // The reference is captured by value, since the callbacks outlive this function and its local
    // variable.
    WWWLoader::parseDownloadURL = [updates](const AssetBundleInfo& info) { return updates->MakeDownloadURL(info); };
    WWWLoader::onFileDownloadSuccessCallback = [updates](const AssetBundleInfo& info) {
        updates->UpdateLocalFileVersion(info);
    };
    return updates->Initialize();
}

void PlinthModuleInitializer_MobileAndPC::LoadStartupBundles() {
    DataLoader::Instance().LoadStartupBundles();
}

}  // namespace client
