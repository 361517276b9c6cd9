// The one queue of downloads into the writable bundle folder.
//
//     WWWLoader::Instance()->StartDownload(info, eABLoadPriority::eHigh, true, {this, &Installer::OnFile});
//     auto request = WWWLoader::Instance()->StartDownloadAssetbundle(info, priority, true);
//     co_await request;                                    // then request->error
//
// Requesters of one bundle share its download, and each gets exactly one answer unless it cancels. What has arrived is
// recorded before they hear of it. They get the newest version, also when its list came after they had asked.
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/PriorityData.h"
#include "client/frame/base/Singleton.h"
#include "engine/core/Delegate.h"

namespace client {

class KilnWebRequestFileDownloader;

struct DownloadProgressInfo {
    std::string path;
    int64_t fileSize = 0;
    int group = 0;
    float progress = 0;  // 0 to 1
    BOOST_DESCRIBE_CLASS(DownloadProgressInfo, (), (path, fileSize, group, progress), (), ())
};

// The answer to one requester. Waitable.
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
    static inline bool enableDownload = true;         // off: new requests fail
    static inline bool supportDownloadResume = true;  // what broke off is gone on with
    // Kept for the option registry; all downloads can be broken off and go straight to their files.
    static inline bool canKilnWebRequestAbort = true;
    static inline bool useCustomDownloadHandler = true;

    static inline int downloadingMax = 4;
    static inline float downloadTimeCheckInterval = 0.5f;  // real seconds between two looks at the waiting list
    static void SetDownloadParam();                        // both from the configuration

    // Where a file lies on the content server, and who notes that it has arrived: the patch manager.
    static inline std::function<std::string(const AssetBundleInfo& info)> parseDownloadURL;
    static inline std::function<void(const AssetBundleInfo& info)> onFileDownloadSuccessCallback;

    // `waits`: it isn't to take its place before its whole release is here, unless somebody else needs it at once.
    void StartDownload(AssetBundleInfoPtr info, eABLoadPriority priority, bool checkcrc, Callback callback = nullptr,
                       bool waits = false);
    std::shared_ptr<WWWLoaderAssetbundleRequest> StartDownloadAssetbundle(AssetBundleInfoPtr info,
                                                                          eABLoadPriority priority, bool checkcrc);
    // Ahead of use; false when the bundle is here already, or an older copy serves until it comes.
    bool TryStartDownload(const std::string& assetBundleName);
    // Withdraws one requester. What nobody waits for any more isn't begun; what runs is finished and recorded.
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
    float GetProgress(const std::string& path) const;  // 0 to 1
    // At most four, overwritten by the next call.
    std::span<const DownloadProgressInfo> GetDownloadProgress(std::optional<int> group = std::nullopt);
    std::string GetVisibleLog() const;

    void Update() override;

    BOOST_DESCRIBE_CLASS(WWWLoader, (Component), (), (), ())

private:
    struct WWWLoaderEntry : PriorityData {
        AssetBundleInfoPtr dlcInfo;
        std::vector<Callback> callbacks;
        bool checkCrc = false;
        bool refused = false;                                    // asked for while downloads are off
        bool waits = false;                                      // for all who asked for it
        std::shared_ptr<KilnWebRequestFileDownloader> download;  // while it runs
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
