#include "client/assets/bundles/AssetBundleWWWLoader.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/LoadErrorText.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/common/AssetUtils.h"
#include "client/files/FileProcessor.h"
#include "client/frame/Looper.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/time/RealSeconds.h"
#include "engine/core/Log.h"

namespace client {

float WWWAssetCallbackGroup::NextWait() {
    static int index = 0;
    return float(++index % std::max(1, waitForFixedRandomTimeSlicesCount) + 1) * waitForFixedRandomTimeSlicesSeconds;
}

void AssetBundleWWWLoader::Initialize() {
    SceneObject& owner = SceneObject::Create("AssetBundleWWWLoader", &ManagerRoot::GetOrCreate().transform());
    s_instance = &owner.AddComponent<AssetBundleWWWLoader>();
}

Sequence AssetBundleWWWLoader::Load(Entry entry) {
    try {
        co_await Fetch(entry);
    } catch (const std::exception& e) {  // for example, a full disk: the callbacks must still be called
        LogException(e, "load of " + entry->assetBundleName);
        if (entry->error.empty()) entry->error = e.what();
    }
    DoneLoading(entry);
}

// Opens the bundle's current copy, after downloading it if necessary. If a copy from an earlier download turns out to
// be damaged, the bundle is downloaded again.
Sequence AssetBundleWWWLoader::Fetch(Entry entry) {
    UpdateManager& updates = *UpdateManager::Instance();
    for (;;) {
        co_await updates.Verify(entry->assetBundleName);
        eFileLocation location;
        entry->needDownload = updates.CheckDownload(entry->assetBundleName, location, entry->info);
        if (!entry->info) {
            entry->error = "the file list has no such bundle";
            co_return;
        }
        if (entry->needDownload) co_await Download(entry);
        if (entry->error.empty()) co_await Open(entry, location);
        // Only a damaged copy from an earlier download is replaced by a new download. The location of a file that was
        // downloaded just now is eRemoteServer.
        const bool isOwnCopy = location == eFileLocation::eWritablePath;
        if (entry->error.empty() || !isOwnCopy || !updates.CountAsMissing(entry->assetBundleName, entry->error))
            co_return;
        entry->error.clear();
    }
}

Sequence AssetBundleWWWLoader::Open(Entry entry, eFileLocation location) {
    const std::string path = entry->info->GetAssetBundleFullPath(location);
    const uint64_t offset = location == eFileLocation::eStreamingAsset
                                ? GamePath::fileProcessor->GetStreamingAssetABOffset(entry->assetBundleName)
                                : 0;
    const bool isSync =
        WWWAssetCallbackGroup::forceAssetBundleLoadFromFileSync || entry->loadFromFileMode != LoadFromFileMode::eAsync;
    if (!isSync && WWWAssetCallbackGroup::waitBeforeLoadAssetBundle == AssetBundleLoadWaitMode::SequenceTime)
        co_await RealSeconds(WWWAssetCallbackGroup::NextWait());

    AssetUtils::MarkIO();
    FileIORecord* record = FileIORecord::GetOpenCount(path);
    if (isSync) {
        entry->assetbundle = Bundle::Open(path, offset);
    } else {
        std::shared_ptr<BundleRequest> request = Bundle::OpenAsync(path, offset);
        co_await request;
        entry->assetbundle = request->bundle();
    }
    if (record) ++record->closeCount;
    if (entry->assetbundle) co_return;

    entry->error = BuildAssetBundleLoadErrorString(
        fmt::format("[WWWAssetCallbackGroup] AssetBundle.LoadFromFile{} error ", isSync ? "" : "Async"), *entry->info,
        location, offset, record, entry->isDownloaded);
    if (WWWAssetCallbackGroup::alwaysLogLoadError) LogError("{}", entry->error);
    if (WWWAssetCallbackGroup::removeLocalFileRecordWhenLoadError && entry->retryCount > 0)
        UpdateManager::Instance()->RemoveLocalVersionFileRecord(entry->assetBundleName);
    co_await RealSeconds(WWWAssetCallbackGroup::loadErrorWait);
}

void AssetBundleWWWLoader::Answer(Group& entry) {
    // Held until all callbacks have run; if none of them keeps the bundle, it is closed again.
    AssetBundleRefPtr record = AssetBundleRef::Create(entry.assetBundleName, entry.assetbundle.get());
    AssetBundleCacheManager::Instance().AddToLoaded(*record);
    OnFinish(entry, record, "");
}

void AssetBundleWWWLoader::OnFinish(Group& entry, const AssetBundleRefPtr& record, const std::string& error) {
    if (!error.empty())
        LogError("[FDL] assetbundle {} error = {} retryCount = {}", entry.assetBundleName, error, entry.retryCount);
    for (Callback& callback : std::exchange(entry.callbacks, {})) {
        try {
            callback(entry.assetBundleName, record, error);
        } catch (const std::exception& e) {
            LogException(e, "load of " + entry.assetBundleName);
        }
    }
}

std::string AssetBundleWWWLoader::ShowLoading() const {
    std::string names;
    for (auto& [name, entry] : m_TotalLoadingWWWAssets) names += name + "\n";
    return names;
}

}  // namespace client
