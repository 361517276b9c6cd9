#include "client/assets/patch/WWWLoader.h"

#include "client/assets/patch/HalfDownloads.h"
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/common/CommonHelper.h"
#include "client/frame/log/GameLogger.h"

namespace client {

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
    if (current) entry->dlcInfo = current;  // a newer list may have come while it waited
    LogDownload("[Start]", *entry, "StartLoad");
    StartSequence(Download(entry));
}

// The list changed while this one came in, or failed since the server has it no more.
bool WWWLoader::BeginAnewIfOutdated(const Entry& entry) {
    const AssetBundleInfo& info = *entry->dlcInfo;
    if (!info.customDownloadURL.empty() || entry->callbacks.empty() || !UpdateManager::hasInstance()) return false;
    const AssetBundleInfoPtr current = UpdateManager::Instance()->GetAssetBundleInfo(info.filePath);
    if (!current || current->version <= info.version) return false;
    LogDownload("[Renew]", *entry);
    entry->dlcInfo = current;
    RemoveFirst(m_DownLoadingWWWAssets, entry);
    m_WaitingWWWAssets.push_back(entry);
    return m_WaitSortFlag = true;
}

Sequence WWWLoader::Download(Entry entry) {
    const AssetBundleInfoPtr asked = entry->dlcInfo;
    const AssetBundleInfo& info = *asked;
    std::string error, shown;
    try {
        const std::string url = info.downloadURL();
        shown = WithoutQuery(url);
        HalfDownloads::NoteBegun(info);
        entry->download =
            std::make_shared<KilnWebRequestFileDownloader>(url, info.writableFilePath(), info.fileSize, info.crc);
        entry->download->supportDownloadResume = supportDownloadResume;
        if (entry->checkCrc) entry->download->crc = info.crc;
        entry->download->isCode = info.customDownloadURL.empty();  // pictures have addresses of their own
        if (enableLog) GameLogger::ShowToast("start download " + shown, LogType::Warning, 3);
        co_await KilnWebRequestFileDownloader::SendWebRequest(entry->download);
        error = entry->download->error;
        if (entry->download->isCode && UpdateManager::hasInstance())
            UpdateManager::Instance()->NoteAnswer(info.filePath, entry->download->hasStalled);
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
        GameLogger::ShowToast("end [WFDL].customHandler " + shown + (error.empty() ? "" : " error " + error),
                              LogType::Warning, 3);
    if (!BeginAnewIfOutdated(entry)) DoneLoading(entry, error);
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
    UpdateDefines::WriteUpdateLog(
        fmt::format("[DLFLOG]{}url = {} priority = {} version = {} crc = {} size={} result = {}\n", tag,
                    WithoutQuery(info.downloadURL()), entry.priority, info.version, info.crc,
                    CommonHelper::FormatSize(info.fileSize), result));
}

}  // namespace client
