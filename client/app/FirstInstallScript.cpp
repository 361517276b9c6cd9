#include "client/app/FirstInstallScript.h"

#include "client/assets/patch/UpdateManager.h"
#include "client/files/FileHelper.h"
#include "client/files/FileProcessor.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/log/GameLogger.h"
#include "engine/files/Removing.h"
#include "engine/text/Text.h"
#include "engine/tween/Tween.h"
#include "engine/web/WebRequest.h"

namespace client {
namespace {

constexpr int readAttempts = 3;
constexpr float retryDelay = 0.5f;  // seconds

std::string WithoutLeadingSlashes(std::string_view name) {
    return std::string(name.substr(std::min(name.find_first_not_of("/\\"), name.size())));
}

// Returns whether the bundle is in the folder of downloaded bundles.
bool IsThere(const fs::path& bundle) {
    const fs::path name = bundle.lexically_relative(GamePath::writableAssetBundlePath);
    return !name.empty() && *name.begin() != ".." && fs::is_regular_file(bundle);
}

}  // namespace

void FirstInstallScript::Start() {
    mockProgress = 0;
    StartSequence(StartInstall());
}

Sequence FirstInstallScript::StartInstall() {
    const std::vector<std::string> bundles =
        Split(AppDataModel::AppConfig_GetString("install_bundles").value_or(""), ',');
    const int engineVersion = AppDataModel::AppConfig_GetInt(engineVersionKey);
    co_await PrepareWritablePath(engineVersion);
    UpdateManager* updates = UpdateManager::Instance();
    keepsRelease_ = updates && updates->HasWholeRelease();

    for (size_t i = 0; i < bundles.size(); ++i) {
        if (Trim(bundles[i]).empty()) continue;
        std::string error;
        try {
            co_await CopyBundle(WithoutLeadingSlashes(bundles[i]));
        } catch (const std::exception& e) {
            LogException(e, "first install");
            error = bundles[i];
        }
        if (!error.empty()) {
            OnInstallFinish(error);
            co_return;
        }
        mockProgress = float(i + 1) / float(bundles.size());
    }

    AppDataModel::VersionChanges complete;
    AppDataModel::SetResourceVersion(AppDataModel::GetAppResourceVersion());
    AppDataModel::SetVersionJsonByKey(engineVersionKey, std::max(engineVersion, 1));
    sWritablePathVersion = AppDataModel::GetResourceVersion();
    mockProgress = 1;
    ShowProgress();
    OnInstallFinish("");
}

Sequence FirstInstallScript::PrepareWritablePath(int engineVersion) {
    const int installed = AppDataModel::GetVersionJsonByKey(engineVersionKey);
    UpdateManager* updates = UpdateManager::Instance();
    // If only the version file was lost, the downloaded release is still usable.
    const bool isLost = installed == 0 && UpdateManager::WasAnyWhole();
    if (isLost || (installed != 0 && installed >= engineVersion)) {
        // With the start counter at 0, the next start installs again, wherever this install is interrupted.
        AppDataModel::SetOpenAppCount(0);
        const bool isNewer = sWritablePathVersion != 0 && sWritablePathVersion < sAppVersion;
        {
            // Until everything is copied, the folder keeps the older program's version: if the install is interrupted,
            // the next start does the same again.
            AppDataModel::VersionChanges together;
            const auto stay = [] { AppDataModel::SetResourceVersion(sWritablePathVersion); };
            if (updates) co_await updates->PartialReInstall(1, stay);
        }
        // Deletes the bundles of an interrupted install, unless they include a complete release that can still be
        // played.
        if (!isNewer && !isLost && !(updates && updates->HasWholeRelease())) {
            co_await FileHelper::CleanupDirectory(GamePath::writableAssetBundlePath, 8);
            // the old version file lists download groups, whose files were just deleted
            AppDataModel::CreateVersionJson();
        }
        AppDataModel::SetVersionJsonByKey(AppDataModel::INSTALL_FLAG_KEY, 1);
    } else {
        sWritablePathVersion = 0;
        // Must run before the version file is replaced: if the install were interrupted in between, the next start
        // would find no old version number and keep all files.
        if (updates) co_await updates->FullReInstall();
        AppDataModel::CreateVersionJson();
        AppDataModel::SetVersionJsonByKey(AppDataModel::INSTALL_FLAG_KEY, 1);
    }
}

Sequence FirstInstallScript::CopyBundle(std::string name) {
    const fs::path target = JoinInside(GamePath::writablePath, name);
    if (keepsRelease_ && IsThere(target)) co_return;
    const std::string source = JoinPath(GamePath::streamingAssetsUrl, GamePath::fileProcessor->ProcessFileName(name));
    for (int attempt = 1;; ++attempt) {
        WebRequest request = WebRequest::Get(source);
        request.Send();
        co_await request;
        if (request.result() == WebResult::Success) {
            MakeWayFor(target);
            WriteAtomically(target, request.content());
            co_return;
        }
        LogError("文件{}从streaming asset中读取失败", source);
        if (attempt == readAttempts) co_return;  // skipped: the game can start without the copy
        co_await Seconds(retryDelay);
    }
}

void FirstInstallScript::ShowProgress() {
    if (progressValue) progressValue->SetValue(mockProgress);
    if (progressTxt) progressTxt->SetText(fmt::format("{}%", std::lrint(mockProgress * 100)));
}

void FirstInstallScript::OnInstallFinish(const std::string& errorcode) {
    if (!errorcode.empty())
        return GameLogger::ShowErrorBox(fmt::format("unable install {}", errorcode), "", LogType::Error);
    {
        AppDataModel::VersionChanges together;
        AppDataModel::SetOpenAppCount(1);
        isInstanlFinish = true;
        AppDataModel::SetAPILevel();
    }
    if (canvasGroup) {
        Ref<CanvasGroup> group = canvasGroup;
        Tweens::To([group] { return Vec4{group->alpha()}; }, [group](const Vec4& alpha) { group->SetAlpha(alpha.x); },
                   {}, 0.5f, group.get());
    }
    if (installCanvas) Destroy(*installCanvas, 0.6f);
    ApplicationStateController::ChangeState(eApplicationState::eLoading);
}

}  // namespace client
