#include "client/assets/patch/WWWLoader.h"

#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/pools/ByteArrayPool.h"
#include "client/common/CommonHelper.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Time.h"

namespace client {

void WWWLoader::SetDownloadParam() {
    downloadTimeCheckInterval = AppDataModel::AppConfig_GetFloat(CSTRING::GET_CN(227), 0.5f);
    downloadingMax = AppDataModel::AppConfig_GetInt(CSTRING::GET_CN(228), 4);
}

void WWWLoader::StartDownload(AssetBundleInfoPtr info, eABLoadPriority priority, bool checkcrc, Callback callback) {
    Entry& entry = m_TotalLoadingWWWAssets[info->filePath];
    if (!entry) {
        entry = std::make_shared<WWWLoaderEntry>();
        entry->refused = true;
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
    if (enableDownload) entry->refused = false;  // what was accepted before stays so
    entry->callbacks.push_back(std::move(callback));
}

std::shared_ptr<WWWLoaderAssetbundleRequest> WWWLoader::StartDownloadAssetbundle(AssetBundleInfoPtr info,
                                                                                 eABLoadPriority priority,
                                                                                 bool checkcrc) {
    auto request = std::make_shared<WWWLoaderAssetbundleRequest>();
    StartDownload(std::move(info), priority, checkcrc,
                  [request](const AssetBundleInfo& file, const std::string& error) {
                      request->error = error;
                      request->version = file.version;
                      request->done = true;
                  });
    return request;
}

bool WWWLoader::TryStartDownload(const std::string& assetBundleName) {
    eFileLocation location;
    AssetBundleInfoPtr info;
    if (!UpdateManager::Instance()->CheckDownload(assetBundleName, location, info)) return false;
    StartDownload(info, eABLoadPriority::eLow, true);
    return true;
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
    m_DownloadTimePass += Time::delta();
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

void WWWLoader::StartLoad(const Entry& entry) {
    const AssetBundleInfo& info = *entry->dlcInfo;
    if (entry->refused) return DoneLoading(entry, "[FDL] downloads are switched off");
    // A file with an address of its own isn't in the server's list.
    eFileLocation location = eFileLocation::eRemoteServer;
    AssetBundleInfoPtr current;
    bool needed = !info.customDownloadURL.empty() || !UpdateManager::hasInstance() ||
                  UpdateManager::Instance()->CheckDownload(info.filePath, location, current);
    if (!needed && location != eFileLocation::eNone) {
        LogError("[WWWLoaderEntry.StartLoad] AssetBundle Is already Downloaded {} fileLoc={} ver_1={} = ver_2={}",
                 info.filePath, NameOf(location), info.version, current->version);
        LogDownload("[Start]", *entry, "AlreadyDownloaded");
        return DoneLoading(entry, "");
    }
    LogDownload("[Start]", *entry, "StartLoad");
    StartSequence(Download(entry));
}

Sequence WWWLoader::Download(Entry entry) {
    const AssetBundleInfo& info = *entry->dlcInfo;
    std::string error, url;
    try {
        url = info.downloadURL();
        entry->download =
            std::make_shared<KilnWebRequestFileDownloader>(url, info.writableFilePath(), info.fileSize, info.crc);
        entry->download->supportDownloadResume = supportDownloadResume;
        if (entry->checkCrc) entry->download->crc = info.crc;
        if (enableLog) GameLogger::ShowToast("start download " + url, LogType::Warning, 3);
        co_await KilnWebRequestFileDownloader::SendWebRequest(entry->download);
        error = entry->download->error;
    } catch (const std::exception& e) {
        error = e.what();
    }
    entry->download.reset();
    if (error.empty() && onFileDownloadSuccessCallback) {
        try {
            onFileDownloadSuccessCallback(info);
        } catch (const std::exception& e) {
            LogException(e, "record of a download");  // the file is here; after a restart it is fetched once more
        }
    }
    if (enableLog)
        GameLogger::ShowToast("end [WFDL].customHandler " + url + (error.empty() ? "" : " error " + error),
                              LogType::Warning, 3);
    DoneLoading(entry, error);
}

void WWWLoader::DoneLoading(const Entry& entry, const std::string& error) {
    LogDownload("[Done]", *entry, error);
    RemoveFirst(m_DownLoadingWWWAssets, entry);
    m_TotalLoadingWWWAssets.erase(entry->dlcInfo->filePath);
    for (Callback& callback : std::exchange(entry->callbacks, {})) {
        try {
            callback(*entry->dlcInfo, error);
        } catch (const std::exception& e) {
            LogException(e, "download of " + entry->dlcInfo->filePath);
        }
    }
}

std::vector<WWWLoader::Queued> WWWLoader::List(const std::vector<Entry>& entries) {
    std::vector<Queued> list;
    for (const Entry& entry : entries) list.push_back({entry->dlcInfo, entry->priority});
    return list;
}

std::vector<std::string> WWWLoader::GetDownloading() const {
    std::vector<std::string> paths;
    for (const Entry& entry : m_DownLoadingWWWAssets) paths.push_back(entry->dlcInfo->filePath);
    return paths;
}

std::vector<std::string> WWWLoader::GetWaiting() const {
    std::vector<std::string> paths;
    for (const Entry& entry : m_WaitingWWWAssets) paths.push_back(entry->dlcInfo->filePath);
    return paths;
}

std::span<const DownloadProgressInfo> WWWLoader::GetDownloadProgress(std::optional<int> group) {
    size_t count = 0;
    for (const Entry& entry : m_DownLoadingWWWAssets) {
        const AssetBundleInfo& info = *entry->dlcInfo;
        if (group && info.group != *group) continue;
        if (count == m_DownloadProgressInfo.size()) break;
        m_DownloadProgressInfo[count++] = {info.filePath, info.fileSize, info.group,
                                           entry->download ? entry->download->downloadProgress() : 0};
    }
    return {m_DownloadProgressInfo.data(), count};
}

std::string WWWLoader::GetVisibleLog() const {
    std::string log = "www\n";
    for (const std::string& path : GetDownloading()) log += "\t" + path + "\n";
    return log;
}

void WWWLoader::LogDownload(const char* tag, const WWWLoaderEntry& entry, std::string_view result) const {
    if (!UpdateDefines::UpdateLogFile) return;
    const AssetBundleInfo& info = *entry.dlcInfo;
    UpdateDefines::WriteUpdateLog(fmt::format(
        "[DLFLOG]{}url = {} priority = {} version = {} crc = {} size={} result = {}\n", tag, info.downloadURL(),
        entry.priority, info.version, info.crc, CommonHelper::FormatSize(info.fileSize), result));
}

}  // namespace client
