// Computes which files of a download group are still missing, and downloads one group at a time.
#include "client/assets/patch/DownloadEntry.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/CSTRING.h"
#include "engine/text/Format.h"

namespace client {

// Returns the files of each group. The table is built from the current list on first use.
UpdateManager::GroupLookup& UpdateManager::InitialGroupLookup() {
    if (m_ServerAssetBundleGroupExternal.empty())
        for (size_t i = 0; i < external_.entries().size(); ++i)
            m_ServerAssetBundleGroupExternal[external_.entries()[i].group].push_back(external_.At(i));
    return m_ServerAssetBundleGroupExternal;
}

const std::vector<AssetBundleInfoPtr>* UpdateManager::GetAssetBundleGroup(int group) {
    auto found = InitialGroupLookup().find(group);
    return found == m_ServerAssetBundleGroupExternal.end() ? nullptr : &found->second;
}

void UpdateManager::SetAssetBundleGroup(int group, std::vector<AssetBundleInfoPtr> files) {
    if (!InitialGroupLookup().try_emplace(group, std::move(files)).second)
        throw DuplicateKey(fmt::format("there is a download group {} already", group));
}

std::vector<std::string> UpdateManager::GetAssetbundlesByGroupID(int group) {
    std::vector<std::string> paths;
    if (const auto* files = GetAssetBundleGroup(group))
        for (const AssetBundleInfoPtr& info : *files) paths.push_back(info->filePath);
    return paths;
}

UpdateManager::GroupNeed UpdateManager::GetTotalNeedUpdateFileSize(int group) {
    GroupNeed need;
    const int recorded = AppDataModel::GetGroupVersion(group);
    need.latestVersion = recorded;
    const auto* files = GetAssetBundleGroup(group);
    if (!files) return need;
    for (const AssetBundleInfoPtr& info : *files) {
        need.latestVersion = std::max(need.latestVersion, info->version);
        if (HasArrived(*info)) continue;
        NoteRestart(info->filePath);
        need.size += info->fileSize;
        need.files.push_back(info);
        if (UpdateDefines::UpdateLog)
            UpdateDefines::WriteUpdateLog(
                FormatText(CSTRING::GET_CN(BuiltInText::FileToUpdate), info->filePath, info->version, info->fileSize));
    }
    if (UpdateDefines::UpdateLog)
        UpdateDefines::WriteUpdateLog(FormatText(CSTRING::GET_CN(BuiltInText::GroupToUpdate), group, recorded) +
                                      FormatText(CSTRING::GET_CN(BuiltInText::UpdateVersion), need.latestVersion) +
                                      FormatText(CSTRING::GET_CN(BuiltInText::UpdateCount), need.files.size()) +
                                      FormatText(CSTRING::GET_CN(BuiltInText::UpdateSize), need.size));
    return need;
}

std::vector<int64_t> UpdateManager::GetTotalNeedUpdatePackageSize(int pack) {
    std::vector<int64_t> needs;
    auto found = packInfo.packs.find(pack);
    if (found == packInfo.packs.end()) return needs;
    for (auto& [group, info] : found->second.groupInfo)
        if (GroupNeed need = GetTotalNeedUpdateFileSize(group); need.size > 0)
            needs.insert(needs.end(), {group, need.size, int64_t(need.files.size())});
    return needs;
}

// Activates the waiting release, when all files of the base group are on the device. While another client uses the
// folder, the previous release stays in use. If no release can be used, for example because the disk is full, the
// waiting files count as needed, and the group's callback reports the problem.
UpdateManager::GroupNeed UpdateManager::TakeWhatWaits(GroupNeed need) {
    std::vector<AssetBundleInfoPtr> waiting;
    if (const auto* files = GetAssetBundleGroup(UpdateDefines::BASE_GROUP))
        std::ranges::copy_if(*files, std::back_inserter(waiting),
                             [this](auto& info) { return IsNeedDownload(info->filePath); });
    if (waiting.empty()) return need;
    if (PickRelease()) {
        isKept_ = true;
        return need;
    }
    for (const AssetBundleInfoPtr& info : waiting) need.size += info->fileSize;
    need.files = std::move(waiting);
    return need;
}

int64_t UpdateManager::SetDownloadGroup(int group, eABLoadPriority priority, UpdateDefines::OnDownloadProgress progress,
                                        GroupCallback result, int& fileCount) {
    fileCount = 0;
    if (m_currentDownload) return -1;
    GroupNeed need = GetTotalNeedUpdateFileSize(group);
    if (need.files.empty() && group == UpdateDefines::BASE_GROUP) need = TakeWhatWaits(std::move(need));
    fileCount = int(need.files.size());
    if (need.files.empty()) return 0;
    m_finishDownload = std::move(result);
    m_currentDownload = std::make_shared<DownloadEntry>(
        group, need.latestVersion, priority, std::move(need.files), std::move(progress),
        [this](DownloadEntry& entry, const std::string& error) { OnFinish(entry, error); });
    return need.size;
}

bool UpdateManager::StartDownloadGroup() {
    if (!m_currentDownload || m_currentDownload->isDownloading()) return false;
    std::shared_ptr<DownloadEntry> entry = m_currentDownload;
    entry->StartDowload(isCheckCRC, isStopDownloadWhenError);
    return true;
}

int64_t UpdateManager::DownloadGroup(int group, eABLoadPriority priority, UpdateDefines::OnDownloadProgress progress,
                                     GroupCallback result, int& fileCount) {
    int64_t size = SetDownloadGroup(group, priority, std::move(progress), std::move(result), fileCount);
    if (fileCount > 0) StartDownloadGroup();
    return size;
}

void UpdateManager::OnFinish(DownloadEntry& entry, std::string error) {
    // the group has failed already, and its last files are still arriving
    if (m_currentDownload.get() != &entry) return;
    LogUpdate("OnFinish error = {} groupid = {} version = {}", error, entry.groupid, entry.groupLatestSvnVersion);
    std::shared_ptr<DownloadEntry> keep = std::exchange(m_currentDownload, nullptr);
    const bool isUpdate = error.empty() && entry.groupid == UpdateDefines::BASE_GROUP && IsWhole(external_);
    // the version that was downloaded; PickRelease activates this one or a newer one
    const int wanted = external_.topVersion();
    if (isUpdate && (!PickRelease() || external_.topVersion() < wanted))
        error = "the update is downloaded, but can't be installed yet";
    // The group only counts as downloaded if all its files are still there: some may have been deleted meanwhile, or a
    // newer list may require other versions.
    const auto* files = GetAssetBundleGroup(entry.groupid);
    const bool isWhole = !files || std::ranges::all_of(*files, [this](auto& info) { return HasArrived(*info); });
    if (error.empty() && isWhole) AppDataModel::SetGroupVersion(entry.groupid, entry.groupLatestSvnVersion);
    if (GroupCallback result = std::exchange(m_finishDownload, nullptr))
        result(error, entry.groupid, entry.groupLatestSvnVersion);
}

void UpdateManager::Stop() {
    if (std::shared_ptr<DownloadEntry> entry = std::exchange(m_currentDownload, nullptr)) entry->Cancel();
}

void UpdateManager::CollectGarbageAfter(int fileCount) {
    if (intevalOfGC >= 1 && fileCount % intevalOfGC == 0 && collectGarbage) collectGarbage();
}

}  // namespace client
