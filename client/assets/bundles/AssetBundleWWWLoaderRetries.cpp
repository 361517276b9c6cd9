// What happens when a bundle can't be loaded: automatic retries, then the scripts' decision, an older copy, or an
// error.
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/AssetBundleWWWLoader.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/common/AssetUtils.h"
#include "client/frame/time/RealSeconds.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/web/WebRequest.h"

namespace client {

// Returns false if retrying is pointless: the content server hasn't been reached since the start, so that its address
// is unknown, or it has stopped responding.
static bool CanDownload(const std::string& bundle) {
    const UpdateManager& updates = *UpdateManager::Instance();
    return updates.hasCDNBaseURL() && updates.IsWorthWaiting(bundle);
}

Sequence AssetBundleWWWLoader::Download(Entry entry) {
    if (AssetBundleCacheManager::logDownload) AssetBundleCacheManager::ShowWWWDownloadNotify(entry->assetBundleName);
    for (int attempt = 0;; ++attempt) {
        AssetUtils::MarkIO();
        auto request =
            WWWLoader::Instance()->StartDownloadAssetbundle(entry->info, eABLoadPriority(entry->priority), IsCheckCRC);
        co_await Until([request, name = entry->assetBundleName] {
            return request->isDone() || !UpdateManager::Instance()->IsWorthWaiting(name);
        });
        if (!request->isDone()) request->error = "[FDL] the content server is silent";
        entry->isDownloaded = request->error.empty();
        if (entry->isDownloaded) co_return;
        if (attempt >= WWWAssetCallbackGroup::downloadRetryMax || !CanDownload(entry->assetBundleName)) {
            entry->error = request->error;
            co_return;
        }
        co_await RealSeconds(float(WWWAssetCallbackGroup::downloadRetryDelay));
    }
}

void AssetBundleWWWLoader::DoneLoading(const Entry& entry) {
    RemoveFirst(m_LoadingWWWAssets, entry);
    m_TotalLoadingWWWAssets.erase(entry->assetBundleName);
    std::string error = std::exchange(entry->error, "");
    if (error.empty()) return Answer(*entry);
    if (entry->info) {
        if (AutoErrorLoadHandlingRetry(entry, error) || ManualErrorLoadHandling(entry)) return;
        if (entry->needDownload) entry->assetbundle = UpdateManager::Instance()->OpenWhatIsHere(*entry->info, error);
        if (entry->assetbundle) return Answer(*entry);
    }
    OnFinish(*entry, nullptr, error);
}

bool AssetBundleWWWLoader::AutoErrorLoadHandlingRetry(const Entry& entry, const std::string& error) {
    if (maxRetryCount < 1 || entry->priority > int(eABLoadPriority::eLow)) return false;
    if (entry->needDownload && !CanDownload(entry->assetBundleName)) return false;
    if (++entry->retryCount > maxRetryCount) return false;
    LogWarning("[FDL] retry {} {} error={} retryCount={}", entry->assetBundleName,
               WithoutQuery(entry->info->downloadURL()), error, entry->retryCount);
    Retry_Internal(entry);
    return true;
}

void AssetBundleWWWLoader::Retry_Internal(const Entry& entry) {
    entry->priority = int8_t(std::min(entry->priority + 1, int(eABLoadPriority::eLow)));
    entry->needDownload = entry->isDownloaded = false;
    AppendWWWAssetCallbackGroup(entry);
}

bool AssetBundleWWWLoader::ManualErrorLoadHandling(const Entry& entry) {
    if (!enableManualErrorLoadHandling) return false;
    m_TotalLoadingWWWAssets[entry->assetBundleName] = entry;
    m_ManualErrorLoadHandlingEntryList.push_back(entry);
    AssetBundleInfoPtr info = UpdateManager::Instance()->GetAssetBundleInfo(entry->assetBundleName);
    m_ManualErrorLoadHandlingEvent.Fire(entry->assetBundleName, int(GetErrorLoadResult(entry->assetBundleName)),
                                        info ? info->group : 0);
    return true;
}

LoadErrorResult AssetBundleWWWLoader::GetErrorLoadResult(const std::string& name) {
    return UpdateManager::Instance()->IsNeedDownload(name) ? LoadErrorResult::DownloadFile
                                                           : LoadErrorResult::LoadFromFile;
}

LoadErrorResult AssetBundleWWWLoader::IsErrorLoad(const std::string& name) const {
    const std::vector<std::string>& needed = AssetBundleCacheManager::Instance().GetDependencies(name);
    for (const Entry& entry : m_ManualErrorLoadHandlingEntryList)
        if (entry->assetBundleName == name || Contains(needed, entry->assetBundleName))
            return GetErrorLoadResult(entry->assetBundleName);
    return LoadErrorResult::NoError;
}

LoadErrorResult AssetBundleWWWLoader::IsErrorLoad(int group) const {
    for (const Entry& entry : m_ManualErrorLoadHandlingEntryList) {
        AssetBundleInfoPtr info = UpdateManager::Instance()->GetAssetBundleInfo(entry->assetBundleName);
        if (info && info->group == group) return GetErrorLoadResult(entry->assetBundleName);
    }
    return LoadErrorResult::NoError;
}

std::vector<AssetBundleWWWLoader::Entry> AssetBundleWWWLoader::TakeErrorLoadList() {
    std::vector<Entry> parked = std::exchange(m_ManualErrorLoadHandlingEntryList, {});
    for (const Entry& entry : parked) m_TotalLoadingWWWAssets.erase(entry->assetBundleName);
    return parked;
}

void AssetBundleWWWLoader::RetryErrorLoadList() {
    for (const Entry& entry : TakeErrorLoadList()) {
        entry->retryCount = 0;
        Retry_Internal(entry);
    }
}

void AssetBundleWWWLoader::DropErrorLoadList() {
    for (const Entry& entry : TakeErrorLoadList()) OnFinish(*entry, nullptr, "DropErrorLoadList");
}

}  // namespace client
