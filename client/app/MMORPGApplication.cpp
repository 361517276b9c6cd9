#include "client/app/MMORPGApplication.h"

#include "client/action/graph/ActionGroupPool.h"
#include "client/app/MMORPGEffectWorld.h"
#include "client/app/StartSteps.h"
#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/world/DefineEntityEvalFunction.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppCheckSystem.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/ApplicationDefines.h"
#include "client/frame/device/AndroidSDKProxy.h"
#include "client/frame/log/TencentBugly.h"
#include "client/net/NetworkManager.h"
#include "engine/platform/Platform.h"

namespace client {

MMORPGApplication::MMORPGApplication() {
    ApplicationDefines::apiLevel = apiLevel;
}

MMORPGApplication::~MMORPGApplication() {
    NetworkManager* manager = NetworkManager::SharedInstance();
    if (manager && manager->GetNetWorkService() == network_.get()) manager->SetNetWorkService(nullptr);
}

Camera* MMORPGApplication::R4OSystemCustom::mainCamera() const {
    return GameFrame::mainCamera();
}

void MMORPGApplication::OnBeforeMainEntryInitialize() {
    StartSteps::Run("SceneDefault::Initialize");
    // Toasts and notices appear as soon as the interface's root sets GameLogger's actions.
    AppDataModel::API_LEVEL_NUM = apiLevel;
    EffectSystemLocator::world = std::make_shared<MMORPGEffectWorld>();
    R4OSystemLocator::SetR4OSystemInstance(std::make_shared<R4OSystemCustom>());
    StartSteps::Run("R4OMapSettings::SetGameRunning");
    StartSteps::Run("R4OCameraEffectZoneManager::SetCenter");
}

void MMORPGApplication::OnAppConfigLoaded(int AppVersion, int WritablePathVersion) {
    ApplyDebugSwitches();
    if (!AppCheckSystem::isCheck) InitCrashReport(std::max(AppVersion, WritablePathVersion));
    StartSteps::Run("LuaManager::ReadConfig");  // "log.dumpStack"
    if (AppDataModel::AppConfig_GetBool("debug.showErrorBox")) {
        Log::enabled = true;
        if (!Log::Passes(LogType::Error)) Log::filter = LogType::Error;
        StartSteps::Run("RemoteDebug::RegisterShowErrorBox");
    }
    const bool android = Platform::kind == PlatformKind::Android;
    ApplicationDefines::enableAndroidPlinthProxy =
        android && AppDataModel::AppConfig_GetBool("Android.enableAndroidPlinthProxy", true);
    if (android) AndroidSDKProxy::Insance().HideCustomSplash();
}

void MMORPGApplication::ApplyDebugSwitches() {
    StartSteps::Run("LuaDebugger::ReadConfig");             // "debug.lua.zbsDir", "debug.lua.openZbsDebugger"
    StartSteps::Run("ReleaseAssetController::ReadConfig");  // "supportToastLog.releaseAsset"
    StartSteps::Run("MapLoader::ReadConfig");               // "MapLoader.enableLog"
    AppDataModel_Option::RegOption();
}

void MMORPGApplication::InitCrashReport(int version) {
    if (!AppDataModel::AppConfig_GetBool("openBugly", true)) {
        LogInfo("crash reporting is off");
        return;
    }
    LogInfo("crash reporting is on");
    std::string text = fmt::format("{}.build{}", version, AppDataModel::API_LEVEL_NUM);
    LogInfo("{}", text);
    TencentBugly::Instance().SetAppVersion(text);
}

void MMORPGApplication::OnGamePathInitialized() {
    network_ = std::make_shared<NetWorkService>();
    NetworkManager::Instance().SetNetWorkService(network_.get());
    loopAbleRoot_->AddLoopAble(MsgDispatcher::Instance());
    loopAbleRoot_->AddLoopAble(network_);
    loopAbleRoot_->AddLoopAble(ActionGroupPool::Instance());
    StartSteps::AddComponent(*loaderRoot_, "KilnSceneLoader");
    StartSteps::AddComponent(*loaderRoot_, "MapLoader");
}

void MMORPGApplication::OnAfterMainEntryInitialize() {
    StartSteps::Run("PoolSystemLocator::Provide");
}

void MMORPGApplication::OnBeforePreload() {
    StartSteps::Run("GameEffectMgr::Create");
    DefineEntityEvalFunction::Intialize();
}

void MMORPGApplication::OnAfterPreload() {
    StartSteps::Run("ActorEasyCollider2D::SetHandlers");
}

void MMORPGApplication::OnLowMemory() {
    auto logFree = [](const char* text) { LogInfo("{}{}M", text, AssetClearController::GetSystemRemainMemory()); };
    StartSteps::Run("LuaManager::CollectGarbage");
    logFree("[LowMemory] curRamUse");
    StartSteps::Run("MemoryInterface::OnLowMemory");
    logFree("[LowMemory] After Release curRamUse");
}

void MMORPGApplication::OnApplicationQuit() {
    ActionGroupPool::Instance().OnApplicationQuit();
}

}  // namespace client
