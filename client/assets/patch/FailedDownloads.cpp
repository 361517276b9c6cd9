// What happens when a file of an update can't be fetched: the group's download has failed, but its other files still
// come in. The next one asks only for what is missing, and last for the file that failed.
#include "client/assets/patch/DownloadEntry.h"
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateManager.h"

namespace client {

int KilnWebRequestFileDownloader::stallTimeout = 30;
bool UpdateManager::isStopDownloadWhenError = false;  // true: the other files stop, too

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
