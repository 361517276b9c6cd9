// Downloads a group of files. A file that fails makes the whole download fail, which is reported immediately; the other
// files are still downloaded, unless `stopWhenError` is set.
#pragma once

#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/WWWLoader.h"

namespace client {

class DownloadEntry : public std::enable_shared_from_this<DownloadEntry> {
public:
    using Result = std::function<void(DownloadEntry& entry, const std::string& error)>;
    struct Progress {
        int downloadedCount = 0, totalCount = 0;
        int64_t downloadedSize = 0, totalSize = 0;  // bytes
    };

    DownloadEntry(int groupid, int version, eABLoadPriority priority, std::vector<AssetBundleInfoPtr> files,
                  UpdateDefines::OnDownloadProgress progress, Result result);

    const int groupid;
    const int groupLatestSvnVersion;  // the group's version after a successful download
    bool isDownloading() const { return isDownloading_; }

    void StartDowload(bool checkcrc, bool stopWhenError);
    void Cancel();
    Progress GetProgress() const;

private:
    void OnDownloadFinish(const AssetBundleInfo& info, const std::string& error);
    void OnFileFailed(const AssetBundleInfo& info, const std::string& error);
    void PutFailedLast();
    WWWLoader::Callback FileCallback();

    eABLoadPriority priority_;
    std::vector<AssetBundleInfoPtr> tempDownloadList;
    UpdateDefines::OnDownloadProgress progressCallBack;
    Result loadAllfileOk;
    bool isDownloading_ = false, isStopDownloadWhenError = false;
    std::set<std::string> arrived_;
    int64_t m_TotalDownloadedFileSize = 0;
    float m_BeginDownloadTimeStamp = 0;
    static inline std::string s_LastDownloadError;  // path of the last failed file, of any group
    // the latest download of each group
    static inline std::map<int, std::weak_ptr<DownloadEntry>> attempts_;
};

}  // namespace client
