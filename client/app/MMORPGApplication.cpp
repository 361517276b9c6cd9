#include "client/app/MMORPGApplication.h"

#include "client/action/ActionGroupPool.h"
#include "client/app/GamePools.h"
#include "client/app/GameRendering.h"
#include "client/app/MMORPGEffectWorld.h"
#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/assets/pools/PoolManager.h"
#include "client/debug/console/BriskDebugTCPTouchInput.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/entity/world/DefineEntityEvalFunction.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/ApplicationDefines.h"
#include "client/frame/config/SceneDefault.h"
#include "client/frame/device/AndroidSDKProxy.h"
#include "client/frame/log/TencentBugly.h"
#include "client/net/Encrypt.h"
#include "client/net/NetworkManager.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "client/scene/loading/MapLoader.h"
#include "client/script/LuaManager.h"
#include "client/script_api/ApplicationInterface.h"
#include "client/ui/text/TextMeshHelpers.h"
#include "engine/platform/Platform.h"

namespace client {

MMORPGApplication::MMORPGApplication() {
    ApplicationDefines::apiLevel = apiLevel;
}

// Deletes the network manager: the event dispatcher has dropped its listeners, so a second game in this process needs a
// new manager that registers again.
MMORPGApplication::~MMORPGApplication() {
    NetworkManager* manager = NetworkManager::SharedInstance();
    if (manager && manager->GetNetWorkService() == network_.get()) NetworkManager::Release();
}

Camera* MMORPGApplication::R4OSystemCustom::mainCamera() const {
    Camera* camera = GameFrame::mainCamera();
    return camera ? camera : Camera::main();  // a map may have its own camera
}

void MMORPGApplication::OnBeforeMainEntryInitialize() {
    SceneDefault::Initialize();
    AppDataModel::API_LEVEL_NUM = apiLevel;
    EffectSystemLocator::world = std::make_shared<MMORPGEffectWorld>();
    R4OSystemLocator::SetR4OSystemInstance(std::make_shared<R4OSystemCustom>());
    R4OMapSettings::isGameApplicationRunning = true;
}

void MMORPGApplication::OnAppConfigLoaded(int AppVersion, int WritablePathVersion) {
    ApplyDebugSwitches();
    ReadConnectionKeys();
    TencentBugly::InitCrashReport(std::max(AppVersion, WritablePathVersion));
    LuaManager::dumpStack = AppDataModel::AppConfig_GetBool("log.dumpStack", true);
    if (AppDataModel::AppConfig_GetBool("debug.showErrorBox")) {
        Log::enabled = true;
        if (!Log::Passes(LogType::Error)) Log::filter = LogType::Error;
        if (auto* corner = BriskDebugTCPTouchInput::Instance()) corner->RegisterShowErrorBox(true);
    }
    const bool android = Platform::kind == PlatformKind::Android;
    ApplicationDefines::enableAndroidPlinthProxy =
        android && AppDataModel::AppConfig_GetBool("Android.enableAndroidPlinthProxy", true);
    if (android) AndroidSDKProxy::Insance().HideCustomSplash();
}

void MMORPGApplication::ApplyDebugSwitches() {
    ReleaseAssetController::supportToastLog = AppDataModel::AppConfig_GetBool("supportToastLog.releaseAsset");
    MapLoader::EnableLog = AppDataModel::AppConfig_GetBool("MapLoader.enableLog");
    AppDataModel_Option::RegOption();
}

// Reads two constants of the network protocol, which must have the same values as on the server.
void MMORPGApplication::ReadConnectionKeys() {
    NetPacket::HEAD_SUM = uint16_t(AppDataModel::AppConfig_GetInt("NetPacket.HEAD_SUM", NetPacket::HEAD_SUM));
    Encrypt::keyAddend = AppDataModel::AppConfig_GetInt("Encrypt.keyAddend", Encrypt::keyAddend);
}

void MMORPGApplication::OnGamePathInitialized() {
    network_ = std::make_shared<NetWorkService>();
    NetworkManager::Instance().SetNetWorkService(network_.get());
    loopAbleRoot_->AddLoopAble(MsgDispatcher::Instance());
    loopAbleRoot_->AddLoopAble(network_);
    loopAbleRoot_->AddLoopAble(ActionGroupPool::Instance());
    loaderRoot_->AddComponent<KilnSceneLoader>();
    loaderRoot_->AddComponent<MapLoader>();
}

void MMORPGApplication::OnAfterMainEntryInitialize() {
    PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
    CreateGamePools();
}

// Loads the tables that are needed while the game starts. The others are loaded on first use, some of them in advance
// while a map loads.
void MMORPGApplication::OnBeforePreload() {
    GameEffectMgr::Create().LoadConfigs();
    DefineEntityEvalFunction::Intialize();
}

// Logs a warning if the content brings no game configuration. Looks for the component that holds it, since a
// configuration that was just loaded takes effect only in the next frame.
static void TellIfThereIsNoGameConfiguration() {
    const auto* brought = SceneObject::FindComponent<TMP_SettingsExtension>();
    if (!brought || !brought->gameConfigAsset)
        LogWarning("the content brings no game configuration: texts go without emoticons and gradients");
}

void MMORPGApplication::OnAfterPreload() {
    CreateGameRendering();
    TellIfThereIsNoGameConfiguration();
}

void MMORPGApplication::OnLowMemory() {
    auto logFree = [](const char* text) { LogInfo("{}{}M", text, AssetClearController::GetSystemRemainMemory()); };
    MemoryInterface::GC_Collect();
    logFree("[LowMemory] curRamUse");
    MemoryInterface::OnLowMemory();
    logFree("[LowMemory] After Release curRamUse");
}

void MMORPGApplication::OnApplicationQuit() {
    ActionGroupPool::Instance().OnApplicationQuit();
}

}  // namespace client
