#include "client/app/PlinthModuleInitializer.h"

#include "client/app/StartSteps.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/AppDataModel.h"

namespace client {

Sequence PlinthModuleInitializer::InitializeModules(std::shared_ptr<PlinthModuleInitializer> self) {
    self->Log("InitializeModules.Begin");
    self->Log("InitializeUpdateManager");
    co_await self->InitializeUpdateManager();

    self->Log("InitializeBaseManagers");
    InitializeBaseManagers();
    co_await NextFrame();

    self->Log("InitializeAssetBundleLoader");
    StartSteps::Run("AssetBundleWWWLoader::Initialize");
    co_await StartSteps::Wait("AssetBundleCacheManager::Initialize");

    self->Log("InitializeDataLoader");
    if (self->ReadDataSources()) {
        self->LoadStartupBundles();
        co_await NextFrame();
    }

    self->Log("InitializeLua");
    StartSteps::Run("LuaManager::Create");
    StartSteps::Run("ScriptEventInterface::AddToLua");
    co_await NextFrame();
    self->Log("InitializeModules.End");
}

void PlinthModuleInitializer::InitializeBaseManagers() {
    SceneObject& managers = SceneObject::Create("[Runtime]GameModeManager");
    // The hub collects the game modes that stand before it.
    if (Component* mode = StartSteps::AddComponent(managers, "ARPGMode")) SetMember(*mode, "GameModeName", "arpg");
    for (const char* type : {"GameModeManager", "TimerHelper", "ChatInterface", "PlayerInput"})
        StartSteps::AddComponent(managers, type);
    managers.KeepAcrossScenes();
}

bool PlinthModuleInitializer::ReadDataSources() {
    DataLoader::loadFromBundle = AppDataModel::GetDataFromBundle();
    const bool lua = AppDataModel::AppConfig_GetBool("lua_from_bundle", true);
    StartSteps::Run("LuaManager::ReadSources");  // "lua_from_bundle", "enableLuaLooper"
    if (DataLoader::loadFromBundle && lua) return true;
    Log(fmt::format("start-up bundles are skipped: data_from_bundle = {}, lua_from_bundle = {}",
                    DataLoader::loadFromBundle, lua));
    return false;
}

static Sequence NothingToDo() {
    co_return;
}

Sequence PlinthModuleInitializer_MobileAndPC::InitializeUpdateManager() {
    Ref<UpdateManager> updates = UpdateManager::Instance();
    if (!updates) return NothingToDo();
    WWWLoader::parseDownloadURL = [updates](const AssetBundleInfo& info) { return updates->MakeDownloadURL(info); };
    WWWLoader::onFileDownloadSuccessCallback = [updates](const AssetBundleInfo& info) {
        updates->UpdateLocalFileVersion(info);
    };
    return updates->Initialize();
}

void PlinthModuleInitializer_MobileAndPC::LoadStartupBundles() {
    StartSteps::Run("DataLoader::LoadStartupBundles");
}

}  // namespace client
