#include "client/assets/patch/DownloadEntry.h"

#include "client/assets/patch/UpdateManager.h"
#include "engine/core/Attempt.h"
#include "engine/core/Time.h"

namespace client {

DownloadEntry::DownloadEntry(int groupid, int version, eABLoadPriority priority, std::vector<AssetBundleInfoPtr> files,
                             UpdateDefines::OnDownloadProgress progress, Result result)
    : groupid(groupid),
      groupLatestSvnVersion(version),
      priority_(priority),
      tempDownloadList(std::move(files)),
      progressCallBack(std::move(progress)),
      loadAllfileOk(std::move(result)) {}

// Returns the callback for the files of this group. It keeps this object alive as long as the download queue has files
// to report. All callbacks of one entry compare equal, so that they can be cancelled.
WWWLoader::Callback DownloadEntry::FileCallback() {
    return {[self = shared_from_this()](const AssetBundleInfo& info, const std::string& error) {
                self->OnDownloadFinish(info, error);
            },
            {reinterpret_cast<uintptr_t>(this), 0}};
}

void DownloadEntry::StartDowload(bool checkcrc, bool stopWhenError) {
    isDownloading_ = true;
    isStopDownloadWhenError = stopWhenError;
    m_TotalDownloadedFileSize = 0;
    m_BeginDownloadTimeStamp = Time::unscaledTime();
    PutFailedLast();
    for (const AssetBundleInfoPtr& info : tempDownloadList)
        WWWLoader::Instance()->StartDownload(info, priority_, checkcrc, FileCallback(),
                                             groupid == UpdateDefines::BASE_GROUP);
    // An earlier attempt that failed still requests these files, and would report its own progress.
    if (const auto earlier = std::exchange(attempts_[groupid], weak_from_this()).lock()) earlier->Cancel();
}

void DownloadEntry::OnDownloadFinish(const AssetBundleInfo& info, const std::string& error) {
    if (tempDownloadList.empty()) return;
    if (!error.empty()) return OnFileFailed(info, error);
    arrived_.insert(info.filePath);
    const int hasloadOkNum = int(arrived_.size());
    m_TotalDownloadedFileSize += info.fileSize;
    const int count = int(tempDownloadList.size());
    LogUpdate("UFDL.Progress group={} progress={}/{} file={}", groupid, hasloadOkNum, count, info.filePath);
    float seconds = std::max(Time::unscaledTime() - m_BeginDownloadTimeStamp, 0.001f);
    // An exception in the callback must not leave the group unfinished.
    if (auto progress = progressCallBack)
        Attempt("progress of a download", [&] {
            progress(hasloadOkNum, count, info.filePath, info.fileSize, float(m_TotalDownloadedFileSize) / seconds);
        });
    if (hasloadOkNum == count) {
        isDownloading_ = false;
        Result result = std::exchange(loadAllfileOk, nullptr);
        tempDownloadList.clear();
        progressCallBack = nullptr;
        if (result) result(*this, "");
    }
    UpdateManager::CollectGarbageAfter(hasloadOkNum);
}

void DownloadEntry::Cancel() {
    isDownloading_ = false;
    progressCallBack = nullptr;
    loadAllfileOk = nullptr;
    for (const AssetBundleInfoPtr& info : std::exchange(tempDownloadList, {}))
        WWWLoader::Instance()->Cancel(*info, FileCallback());
}

DownloadEntry::Progress DownloadEntry::GetProgress() const {
    Progress progress;
    for (const AssetBundleInfoPtr& info : tempDownloadList) {
        ++progress.totalCount;
        progress.totalSize += info->fileSize;
        const bool isHere = arrived_.contains(info->filePath);
        progress.downloadedCount += isHere;
        const float share = isHere ? 1 : WWWLoader::Instance()->GetProgress(info->filePath);
        progress.downloadedSize += int64_t(double(info->fileSize) * double(share));
    }
    return progress;
}

// ---- files that can't be downloaded. The group's download has failed, but its other files still arrive. The next
// attempt requests only the missing files, and the failed one last.

void DownloadEntry::OnFileFailed(const AssetBundleInfo& info, const std::string& error) {
    isDownloading_ = false;
    LogUpdate("group={} groupLatestSvnVersion={} error={}", groupid, groupLatestSvnVersion, error);
    s_LastDownloadError = info.filePath;
    Result result = loadAllfileOk;
    if (isStopDownloadWhenError) Cancel();
    if (result) result(*this, info.filePath + ";" + error);
}

void DownloadEntry::PutFailedLast() {
    const std::string failed = std::exchange(s_LastDownloadError, "");
    std::stable_partition(tempDownloadList.begin(), tempDownloadList.end(),
                          [&](const AssetBundleInfoPtr& info) { return info->filePath != failed; });
}

}  // namespace client
