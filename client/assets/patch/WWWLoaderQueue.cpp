// Decides which download is next, the most urgent and then the oldest, and limits how many run at the same time
// (`downloadingMax`).
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/assets/pools/ByteArrayPool.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/CSTRING.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

void WWWLoader::SetDownloadParam() {
    downloadTimeCheckInterval = AppDataModel::AppConfig_GetFloat(CSTRING::GET_CN(BuiltInText::DownloadCheckKey), 0.5f);
    downloadingMax = AppDataModel::AppConfig_GetInt(CSTRING::GET_CN(BuiltInText::MostDownloadsKey), 4);
}

void WWWLoader::StartDownload(AssetBundleInfoPtr info, eABLoadPriority priority, bool checkcrc, Callback callback,
                              bool waits) {
    Entry& entry = m_TotalLoadingWWWAssets[info->filePath];
    if (!entry) {
        entry = std::make_shared<WWWLoaderEntry>();
        entry->refused = entry->waits = true;
        entry->id = ++lastId_;
        entry->priority = int8_t(priority);
        entry->dlcInfo = std::move(info);
        entry->checkCrc = checkcrc;
        m_WaitingWWWAssets.push_back(entry);
        m_WaitSortFlag = true;
        LogDownload("[Append]", *entry);
    } else if (entry->CheckPriorityChange(int8_t(priority))) {
        m_WaitSortFlag = true;
        LogDownload("[ChangePriority]", *entry);
    }
    if (enableDownload) entry->refused = false;  // one accepted request is enough for the download to start
    entry->waits &= waits;
    entry->callbacks.push_back(std::move(callback));
}

std::shared_ptr<WWWLoaderAssetbundleRequest> WWWLoader::StartDownloadAssetbundle(AssetBundleInfoPtr info,
                                                                                 eABLoadPriority priority,
                                                                                 bool checkcrc) {
    auto request = std::make_shared<WWWLoaderAssetbundleRequest>();
    StartDownload(std::move(info), priority, checkcrc, [request](const AssetBundleInfo&, const std::string& error) {
        request->error = error;
        request->done = true;
    });
    return request;
}

bool WWWLoader::TryStartDownload(const std::string& assetBundleName) {
    eFileLocation location;
    AssetBundleInfoPtr info;
    const UpdateManager& updates = *UpdateManager::Instance();
    if (!updates.CheckDownload(assetBundleName, location, info)) return false;
    StartDownload(info, eABLoadPriority::eLow, true);
    // A damaged bundle isn't reported as missing: whoever loads it waits for the download.
    const bool isDamaged = updates.GetLocalFileVersion(assetBundleName) == FileAssetInfo::damaged;
    return !updates.ServesOlder(assetBundleName) && !isDamaged;
}

void WWWLoader::Cancel(const AssetBundleInfo& info, const Callback& callback) {
    auto found = m_TotalLoadingWWWAssets.find(info.filePath);
    if (found == m_TotalLoadingWWWAssets.end()) return;
    Entry entry = found->second;
    std::erase(entry->callbacks, callback);
    if (entry->callbacks.empty() && RemoveFirst(m_WaitingWWWAssets, entry)) m_TotalLoadingWWWAssets.erase(found);
}

void WWWLoader::Update() {
    ByteArrayPool::ShrinkTick();
    if (m_TotalLoadingWWWAssets.empty()) return;
    m_DownloadTimePass += Time::unscaledDelta();
    if (m_DownloadTimePass < downloadTimeCheckInterval) return;
    m_DownloadTimePass = 0;
    StartNextLoading();
}

void WWWLoader::StartNextLoading() {
    if (std::exchange(m_WaitSortFlag, false))
        std::sort(m_WaitingWWWAssets.begin(), m_WaitingWWWAssets.end(), ByPriority);
    for (int count = GetDownloadingCount(); count < downloadingMax && !m_WaitingWWWAssets.empty(); ++count) {
        Entry entry = m_WaitingWWWAssets.front();
        m_WaitingWWWAssets.erase(m_WaitingWWWAssets.begin());
        m_DownLoadingWWWAssets.push_back(entry);
        StartLoad(entry);
    }
}

}  // namespace client
