#include "client/assets/patch/WWWLoader.h"

#include "client/assets/patch/HalfDownloads.h"
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/common/CommonHelper.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/files/Files.h"

namespace client {

void WWWLoader::StartLoad(const Entry& entry) {
    if (entry->refused) return DoneLoading(entry, "[FDL] downloads are switched off");
    if (!IsNeeded(*entry)) return DoneLoading(entry, "");
    LogDownload("[Start]", *entry, "StartLoad");
    StartSequence(Download(entry));
}

// Returns whether the file still has to be downloaded. If a newer file list has arrived since the request, checks the
// version in that list.
bool WWWLoader::IsNeeded(WWWLoaderEntry& entry) const {
    const AssetBundleInfoPtr asked = entry.dlcInfo;
    // Files with an address of their own aren't in the server's list.
    if (!asked->customDownloadURL.empty() || !UpdateManager::hasInstance()) return true;
    UpdateManager& updates = *UpdateManager::Instance();
    // The file was requested for a whole release. If the client has returned to the previous release meanwhile, the
    // file list contains an older version, which must not replace the requested one.
    if (entry.waits) {
        if (AssetBundleInfoPtr newer = FindNewer(*asked)) entry.dlcInfo = newer;
        return !updates.HasArrived(*entry.dlcInfo);
    }
    eFileLocation location;
    AssetBundleInfoPtr current;
    if (!updates.CheckDownload(asked->filePath, location, current) && current) {
        LogError("[WWWLoaderEntry.StartLoad] AssetBundle Is already Downloaded {} fileLoc={} ver_1={} = ver_2={}",
                 asked->filePath, NameOf(location), asked->version, current->version);
        LogDownload("[Start]", entry, "AlreadyDownloaded");
        return false;
    }
    if (current) entry.dlcInfo = current;
    return !TakePlace(*entry.dlcInfo);
}

// Moves a file that has been downloaded already, but waits for the rest of its release, to its final path, because it
// is needed immediately. Returns false if there is no such file, so that it has to be downloaded.
bool WWWLoader::TakePlace(const AssetBundleInfo& info) {
    if (!UpdateManager::Instance()->TakePlace(info)) return false;
    if (onFileDownloadSuccessCallback) onFileDownloadSuccessCallback(info);
    return true;
}

AssetBundleInfoPtr WWWLoader::FindNewer(const AssetBundleInfo& info) {
    AssetBundleInfoPtr current = UpdateManager::Instance()->GetAssetBundleInfo(info.filePath);
    return current && current->version > info.version ? current : nullptr;
}

// If the previous release is in use again, returns its older version of the file, since newer files don't belong to it.
// Otherwise returns null.
static AssetBundleInfoPtr FindOlder(const AssetBundleInfo& info) {
    AssetBundleInfoPtr current = UpdateManager::Instance()->GetAssetBundleInfo(info.filePath);
    return current && current->version < info.version ? current : nullptr;
}

// Queues the download again if the file list now has another version of the file, and returns whether it did. The
// download may have failed just because the server no longer has the old version.
bool WWWLoader::BeginAnewIfOutdated(const Entry& entry) {
    const AssetBundleInfo& info = *entry->dlcInfo;
    if (!info.customDownloadURL.empty() || entry->callbacks.empty() || !UpdateManager::hasInstance()) return false;
    AssetBundleInfoPtr current = FindNewer(info);
    if (!current && !entry->waits) current = FindOlder(info);
    if (!current) return false;
    LogDownload("[Renew]", *entry);
    entry->dlcInfo = current;
    RemoveFirst(m_DownLoadingWWWAssets, entry);
    m_WaitingWWWAssets.push_back(entry);
    return m_WaitSortFlag = true;
}

void WWWLoader::NoteArrival(const WWWLoaderEntry& entry, const AssetBundleInfo& info, bool isAside, bool isTested) {
    const std::string place = info.writableFilePath();
    if (isTested && UpdateManager::hasInstance())
        UpdateManager::Instance()->NoteSum(
            isAside ? KilnWebRequestFileDownloader::TemporaryPath(place, info.crc) : place, info.crc);
    if (!isAside) {
        if (onFileDownloadSuccessCallback) onFileDownloadSuccessCallback(info);
        // somebody needs the file immediately; the request may have come during the download
    } else if (!entry.waits && !FindOlder(info)) {
        TakePlace(info);
    }
}

Sequence WWWLoader::Download(Entry entry) {
    const AssetBundleInfoPtr asked = entry->dlcInfo;
    const AssetBundleInfo& info = *asked;
    // Files of the base group are activated together with their whole release, unless somebody needs them immediately.
    const bool isOfRelease = info.customDownloadURL.empty() && info.group == UpdateDefines::BASE_GROUP;
    const bool staysAside = UpdateManager::hasInstance() && isOfRelease;
    std::string error, shown;
    try {
        const std::string url = info.downloadURL();
        shown = WithoutQuery(url);
        HalfDownloads::NoteBegun({info});
        entry->download = std::make_shared<KilnWebRequestFileDownloader>(url, info.writableFilePath(), info.fileSize,
                                                                         HalfDownloads::NumberOf(info));
        entry->download->supportDownloadResume = supportDownloadResume && info.crc != 0;
        entry->download->staysAside = staysAside;
        // A file that was downloaded in several parts is always verified.
        if (entry->checkCrc || fs::exists(entry->download->TemporaryPath())) entry->download->crc = info.crc;
        entry->download->isCode = info.customDownloadURL.empty();  // files with an address of their own are images
        if (enableLog) GameLogger::ShowToast("start download " + shown, LogType::Warning, 3);
        co_await KilnWebRequestFileDownloader::SendWebRequest(entry->download);
        error = entry->download->error;
        if (entry->download->isCode && UpdateManager::hasInstance())
            UpdateManager::Instance()->NoteAnswer(info.filePath, entry->download->hasStalled);
    } catch (const std::exception& e) {
        error = e.what();
    }
    const bool isTested = entry->download && entry->download->crc != 0;
    entry->download.reset();
    // The file is on the device in any case. If it can't be recorded, it is downloaded again after a restart.
    if (error.empty()) Attempt("record of a download", [&] { NoteArrival(*entry, info, staysAside, isTested); });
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

// Returns whether the file belongs to the group, either by the list or because scripts have assembled the group from
// files of other groups.
static bool IsInGroup(const AssetBundleInfo& info, int group) {
    const auto* files = UpdateManager::hasInstance() ? UpdateManager::Instance()->GetAssetBundleGroup(group) : nullptr;
    return info.group == group ||
           (files && std::ranges::any_of(*files, [&](const auto& each) { return each->filePath == info.filePath; }));
}

float WWWLoader::GetProgress(const std::string& path) const {
    auto found = m_TotalLoadingWWWAssets.find(path);
    const auto download = found == m_TotalLoadingWWWAssets.end() ? nullptr : found->second->download;
    // The progress of a failed download reads 1, too.
    return download && download->error.empty() ? download->downloadProgress() : 0;
}

std::span<const DownloadProgressInfo> WWWLoader::GetDownloadProgress(std::optional<int> group) {
    size_t count = 0;
    for (const Entry& entry : m_DownLoadingWWWAssets) {
        const AssetBundleInfo& info = *entry->dlcInfo;
        if (group && !IsInGroup(info, *group)) continue;
        if (count == m_DownloadProgressInfo.size()) break;
        m_DownloadProgressInfo[count++] = {info.filePath, double(info.fileSize), info.group,
                                           GetProgress(info.filePath)};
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
