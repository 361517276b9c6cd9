// Whether a start installs first or goes on to loading at once, and what an install keeps of what is there.
#include "client/app/FirstInstallScript.h"
#include "client/app/MainEntry.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/files/FileHelper.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"

namespace client {
namespace {

constexpr const char* engineVersionKey = "KilnEngine.version";

}  // namespace

bool MainEntryState::IsNormalStart(int AppVersion, int WritablePathVersion) {
    int engineVersion = AppDataModel::AppConfig_GetInt(engineVersionKey);
    int installedEngineVersion = AppDataModel::GetVersionJsonByKey(engineVersionKey);
    return AppDataModel::GetOpenAppCount() >= 1 && AppVersion != 0 && installedEngineVersion != 0 &&
           installedEngineVersion >= engineVersion && WritablePathVersion >= AppVersion;
}

Sequence FirstInstallScript::PrepareWritablePath(int engineVersion) {
    const int installed = AppDataModel::GetVersionJsonByKey(engineVersionKey);
    UpdateManager* updates = UpdateManager::Instance();
    if (installed != 0 && installed >= engineVersion) {
        // Without a count of starts the next one installs again, however far this one gets.
        AppDataModel::SetOpenAppCount(0);
        if (sWritablePathVersion != 0 && sWritablePathVersion < sAppVersion) {
            AppDataModel::SetVersionJsonByKey(AppDataModel::INSTALL_FLAG_KEY, 1);
            if (updates) co_await updates->PartialReInstall(1, nullptr);
        } else {
            co_await FileHelper::CleanupDirectory(GamePath::writableAssetBundlePath, 8);
            AppDataModel::SetVersionJsonByKey(AppDataModel::INSTALL_FLAG_KEY, 1);
        }
    } else {
        sWritablePathVersion = 0;
        AppDataModel::CreateVersionJson();
        AppDataModel::SetVersionJsonByKey(AppDataModel::INSTALL_FLAG_KEY, 1);
        if (updates) co_await updates->FullReInstall();
    }
}

}  // namespace client
