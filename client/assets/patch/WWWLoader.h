// The queue of all downloads into the writable bundle folder.
//
//     WWWLoader::Instance()->StartDownload(info, eABLoadPriority::eHigh, true, {this, &Installer::OnFile});
//     auto request = WWWLoader::Instance()->StartDownloadAssetbundle(info, priority, true);
//     co_await request;                                    // then request->error
//
// Callers that request the same bundle share its download. Each callback is called exactly once, unless it is
// cancelled, and after the file has been recorded. Callers get the newest version, even if its list arrived after their
// request.
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/PriorityData.h"
#include "client/frame/base/Singleton.h"
#include "engine/core/Delegate.h"

namespace client {

class KilnWebRequestFileDownloader;

struct DownloadProgressInfo {
    std::string path;
    double fileSize = 0;  // bytes; a plain number, with which scripts can calculate
    int group = 0;
    float progress = 0;  // 0 to 1
    BOOST_DESCRIBE_CLASS(DownloadProgressInfo, (), (path, fileSize, group, progress), (), ())
};

// The result for one caller. Can be awaited.
struct WWWLoaderAssetbundleRequest {
    std::string error;  // empty on success
    bool done = false;
    bool isDone() const { return done; }
};

class WWWLoader : public SharedSingletonBehaviour<WWWLoader> {
public:
    // The error is empty on success.
    using Callback = Delegate<void(const AssetBundleInfo& info, const std::string& error)>;

    static inline bool enableLog = false;
    static inline bool enableDownload = true;         // false: new requests fail
    static inline bool supportDownloadResume = true;  // resumes interrupted downloads
    // These have no effect, but exist as settings: all downloads can be cancelled, and are written directly to their
    // files.
    static inline bool canKilnWebRequestAbort = true;
    static inline bool useCustomDownloadHandler = true;

    static inline int downloadingMax = 4;
    static inline float downloadTimeCheckInterval = 0.5f;  // real seconds between two checks of the waiting list
    // reads downloadingMax and downloadTimeCheckInterval from the configuration
    static void SetDownloadParam();

    // Functions that UpdateManager sets. The first returns the address of a file on the content server, the second
    // records that a file has arrived.
    static inline std::function<std::string(const AssetBundleInfo& info)> parseDownloadURL;
    static inline std::function<void(const AssetBundleInfo& info)> onFileDownloadSuccessCallback;

    // Requests the download of a file. With `waits`, the file isn't moved to its final path before its whole release is
    // complete, unless another caller needs it immediately.
    void StartDownload(AssetBundleInfoPtr info, eABLoadPriority priority, bool checkcrc, Callback callback = nullptr,
                       bool waits = false);
    std::shared_ptr<WWWLoaderAssetbundleRequest> StartDownloadAssetbundle(AssetBundleInfoPtr info,
                                                                          eABLoadPriority priority, bool checkcrc);
    // Starts a download in advance. Returns true if the bundle can't be used before it has arrived. Returns false if it
    // is up to date or an older copy can be used. Also returns false if the copy is damaged, because loading the bundle
    // then waits for the download anyway.
    bool TryStartDownload(const std::string& assetBundleName);
    // Removes one callback. If no callbacks are left, a waiting download is dropped; a running one is completed and
    // recorded.
    void Cancel(const AssetBundleInfo& info, const Callback& callback);

    std::vector<std::string> GetDownloading() const;
    std::vector<std::string> GetWaiting() const;
    struct Queued {
        AssetBundleInfoPtr info;
        int priority;
    };
    std::vector<Queued> running() const { return List(m_DownLoadingWWWAssets); }
    std::vector<Queued> waiting() const { return List(m_WaitingWWWAssets); }
    int GetDownloadingCount() const { return int(m_DownLoadingWWWAssets.size()); }
    float GetProgress(const std::string& path) const;  // 0 to 1; 0 if the file isn't being downloaded
    // Returns the progress of at most four running downloads. The next call overwrites the result.
    std::span<const DownloadProgressInfo> GetDownloadProgress(std::optional<int> group = std::nullopt);
    std::string GetVisibleLog() const;

    void Update() override;

    BOOST_DESCRIBE_CLASS(WWWLoader, (Component), (), (), ())

private:
    struct WWWLoaderEntry : PriorityData {
        AssetBundleInfoPtr dlcInfo;
        std::vector<Callback> callbacks;
        bool checkCrc = false;
        // all requests for the file were made while downloads were disabled
        bool refused = false;
        // no request needs the file before its whole release is complete
        bool waits = false;
        std::shared_ptr<KilnWebRequestFileDownloader> download;  // set while the download runs
    };
    using Entry = std::shared_ptr<WWWLoaderEntry>;

    static std::vector<Queued> List(const std::vector<Entry>& entries);
    void StartNextLoading();
    void StartLoad(const Entry& entry);
    Sequence Download(Entry entry);
    bool IsNeeded(WWWLoaderEntry& entry) const;
    static AssetBundleInfoPtr FindNewer(const AssetBundleInfo& info);
    static void NoteArrival(const WWWLoaderEntry& entry, const AssetBundleInfo& info, bool isAside, bool isTested);
    static bool TakePlace(const AssetBundleInfo& info);
    bool BeginAnewIfOutdated(const Entry& entry);
    void DoneLoading(const Entry& entry, const std::string& error);
    void LogDownload(const char* tag, const WWWLoaderEntry& entry, std::string_view result = {}) const;

    std::unordered_map<std::string, Entry> m_TotalLoadingWWWAssets;
    std::vector<Entry> m_WaitingWWWAssets, m_DownLoadingWWWAssets;
    bool m_WaitSortFlag = false;
    float m_DownloadTimePass = 0;
    int lastId_ = 0;
    std::array<DownloadProgressInfo, 4> m_DownloadProgressInfo;
};

}  // namespace client
