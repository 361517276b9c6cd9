/*
 * Starts the client as a coroutine that sets up paths, persistent objects and configuration in a
 * fixed order, and calls the hooks of the game application between these steps. At the end it
 * compares the stored versions and switches the application state to loading or installing.
 * Separately, it collects critical messages in a static list, which a label picks up when
 * something new has arrived.
 */
#include "client/app/MainEntry.h"

#include "client/app/FirstInstallScript.h"
#include "client/app/MMORPGApplication.h"
#include "client/assets/bundles/TimebasedAssetUsageManager.h"
#include "client/assets/patch/FileIORequestManager.h"
#include "client/assets/patch/UpdateCacheManager.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/assets/patch/WWWRequest.h"
#include "client/common/components/RefBrisk.h"
#include "client/files/DataLoader.h"
#include "client/files/FileHelper.h"
#include "client/files/FileProcessor.h"
#include "client/files/RawDataDictionary.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/GameFrame.h"
#include "client/frame/Looper.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/ObjectLookup.h"
#include "client/frame/base/Utility.h"
#include "client/frame/config/AppCheckSystem.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/ApplicationDefines.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/log/GameLogger.h"
#include "client/render/MaterialPropertyBlockUtlis.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/platform/Application.h"
#include "engine/platform/CrashReporter.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/ui/text/AnyText.h"

namespace client {

void MainEntry::Start() {
    // Must be set before Initialize starts, since that coroutine and CreatePersistentRoots get the
    // game from here.
    GameFrame::gameApplication = std::make_shared<MMORPGApplication>();
    KeepRunning();
    R4OQualityGlobalSettings::SetTargetFrameRate(R4OQualityGlobalSettings::targetFrameRate);
    DeviceInfo::Detect();
    StartSequence(Initialize());
}

// The order matters: paths come first, then the persistent roots, then the game's services that
// hang on those roots, and then the configuration. Code that reads a configuration value belongs
// after LoadAppConfig has been awaited.
Sequence MainEntryState::Initialize() {
    if (isInit) co_return;
    // The local copy shares ownership, so the application stays alive while this coroutine is
    // suspended, even if the global pointer changes.
    std::shared_ptr<IGameApplication> game = GameFrame::gameApplication;
    game->OnBeforeMainEntryInitialize();
    if (!CSTRING_CNTextAsset.empty()) CSTRING::InitCN(CSTRING_CNTextAsset);
    GamePath::Init();
    InitializeGlobals();
    CreatePersistentRoots();
    // Needs the looper and the loader object from CreatePersistentRoots, because the game adds its
    // own parts to both.
    game->OnGamePathInitialized();
    co_await AppDataModel::LoadAppConfig(ApplicationDefines::debugOption->loadAppConfigFromStreamingAssetsPath());

    // Comes before FileHelper, which is given the isCheck value.
    AppCheckSystem::Init();
    FileHelper::InitSupportPersistent(AppCheckSystem::isCheck);
    std::string key = AppDataModel::AppConfig_GetString("abmd5Posfix").value_or("");
    if (AppDataModel::AppConfig_GetBool("encodeBuildInAB") && !key.empty()) GamePath::fileProcessor->Init(key);
    // This class's own static method, not the hook of the game: it applies the general settings
    // first, and the game's hook follows once both versions have been read.
    OnAppConfigLoaded();
    const int AppVersion = AppDataModel::GetAppResourceVersion();
    const int WritablePathVersion = AppDataModel::GetResourceVersion();
    game->OnAppConfigLoaded(AppVersion, WritablePathVersion);
    co_await NextFrame();

    game->OnAfterMainEntryInitialize();
    if (IsNormalStart(AppVersion, WritablePathVersion)) {
        // Raised only after the check, so a stored count of 0 leads to installing, and this line
        // isn't reached in that case.
        AppDataModel::SetOpenAppCount(AppDataModel::GetOpenAppCount() + 1);
        ApplicationStateController::ChangeState(eApplicationState::eLoading);
    } else {
        // Handed over in static fields, and set before the state changes so that the installing
        // side finds them filled.
        FirstInstallScript::sWritablePathVersion = WritablePathVersion;
        FirstInstallScript::sAppVersion = AppVersion;
        ApplicationStateController::ChangeState(eApplicationState::eInstall);
    }
}

// Must run after GamePath::Init, because the writable path is copied here and a later change of it
// wouldn't reach RawDataConfig.
void MainEntryState::InitializeGlobals() {
    RawDataConfig::rootPath = GamePath::writablePath;
    RefHolderPtr::emptyptr = std::make_shared<RefHolderPtr>();
    MaterialPropertyBlockUtlis::Initialize();
}

namespace {
// Writes changes of the version file to the disk in every frame, even before the player enters the game, since the next
// start needs what patching and the login have recorded.
struct VersionFileWriter : ILoopAble {
    void OnUpdate() override { AppDataModel::WriteVersionJson2File(false); }
};
}  // namespace

// Builds two objects that outlive scene changes: the manager root with the looper, and the object
// that carries the loaders. Both are then handed to the game application.
void MainEntryState::CreatePersistentRoots() {
    IGameApplication& game = *GameFrame::gameApplication;
    // Comes before Looper::Create, which makes a root itself if it finds none; in the opposite
    // order this call would add a second root.
    ManagerRoot::Create();
    Looper& looper = Looper::Create();
    looper.AddLoopAble(std::make_unique<ObjectLookupUpdater>(1.0f));
    looper.AddLoopAble(std::make_unique<VersionFileWriter>());
    game.SetLoopAbleRoot(&looper);

    SceneObject& loaders = SceneObject::Create("[Runtime]Loaders");
    loaders.KeepAcrossScenes();
    loaders.AddComponent<UpdateManager>();
    loaders.AddComponent<UpdateCacheManager>();
    loaders.AddComponent<TimebasedAssetUsageManager>();
    loaders.AddComponent<WWWLoader>();
    loaders.AddComponent<WWWRequest>();
    loaders.AddComponent<WWWRequest_BISystem>();
    loaders.AddComponent<FileIORequestManager>();
    loaders.AddComponent<DataLoader>();
    // The game later adds KilnSceneLoader and MapLoader to the same object, so they persist along
    // with the loaders above.
    game.SetLoaderRoot(&loaders);
}

// Copies configuration values into the static switches of the subsystems. The critical messages
// make unusual settings visible on the screen as well as in the log.
void MainEntryState::OnAppConfigLoaded() {
    using Config = AppDataModel;
    LogInfo("[MainEntryState]OnAppConfigLoaded");
    if (GamePath::loadDataFromLocalFilePath) AddCriticalInfo("GamePath.loadDataFromLocalFilePath = true");
    if (GameLogger::enableFileLog) AddCriticalInfo("GameLogger.enableFileLog = true");
    if (GameLogger::supportToastLog) AddCriticalInfo("GameLogger.supportToastLog = true");
    if (Config::AppConfig_GetBool("no_update")) AddCriticalInfo("no_update = true");
    Config::InitOption();
    GameLogger::ReadSettings();

    std::string platform = Config::AppConfig_GetString("platformName").value_or("");
    // A missing or empty entry leaves the platform name as it is.
    if (!platform.empty()) Utility::SetupPlatformName(platform);
    GamePath::DumpPaths(true);

    UpdateDefines::logWWW = Config::AppConfig_GetBool("updateManager.logWWW");
    UpdateDefines::IsSaveAsJson = Config::AppConfig_GetBool("updateManager.isSaveAsJson");
    UpdateDefines::UpdateLog = Config::AppConfig_GetBool("updateManager.updateLog");
    UpdateDefines::UpdateLogFile = Config::AppConfig_GetBool("updateManager.updateLogFile");
    WWWRequest::enableLog = Config::AppConfig_GetBool("WWWRequest.enableLog");
    WWWLoader::enableLog = Config::AppConfig_GetBool("WWWLoader.enableLog");
    // Stays on unless the configuration turns it off explicitly.
    WWWLoader::useCustomDownloadHandler = Config::AppConfig_GetBool("WWWLoader.useCustomDownloadHandler", true);
    WWWLoader::SetDownloadParam();
    CrashReporter::debugMode = Config::AppConfig_GetBool("bugly.debugMode");
}

// Logs every call, but lists each text once. A repeated message doesn't mark the list as changed,
// so the label isn't rebuilt for it.
void MainEntryState::AddCriticalInfo(const std::string& message) {
    LogWarning("CriticalInfo : {}", message);
    if (Contains(s_CriticalInfo, message)) return;
    s_CriticalInfo.push_back(message);
    s_CriticalInfoDirty = true;
}

void MainEntryState::RefreshBRInfoLabel(SceneObject& targetText) {
    // Reading the flag also clears it, so repeated calls cost almost nothing until AddCriticalInfo
    // lists a new message.
    if (!std::exchange(s_CriticalInfoDirty, false)) return;
    std::string lines;
    // The text is rebuilt from the whole list, so earlier messages stay visible next to the new
    // one.
    for (const std::string& line : s_CriticalInfo) lines += line + "\n";
    if (AnyText* text = targetText.GetComponent<AnyText>()) text->SetText(lines);
    targetText.SetActive(true);
}

// Keeps the game running in the background and the device awake. The scripts are notified when the player leaves the
// game and comes back.
void MainEntryState::KeepRunning() {
    Application::runInBackground = true;
    Application::neverSleep = true;
}

// Returns whether the client can start without installing first.
bool MainEntryState::IsNormalStart(int AppVersion, int WritablePathVersion) {
    int engineVersion = AppDataModel::AppConfig_GetInt(FirstInstallScript::engineVersionKey);
    int installedEngineVersion = AppDataModel::GetVersionJsonByKey(FirstInstallScript::engineVersionKey);
    // All conditions must hold. With AppVersion 120, a writable version of 118 leads to
    // installing, while 120 or 125 passes. The engine version works alike: if 5 is configured and
    // 4 is recorded, the client installs again. A version of 0 for the program or the recorded
    // engine also leads to installing.
    return AppDataModel::GetOpenAppCount() >= 1 && AppVersion != 0 && installedEngineVersion != 0 &&
           installedEngineVersion >= engineVersion && WritablePathVersion >= AppVersion;
}

}  // namespace client
