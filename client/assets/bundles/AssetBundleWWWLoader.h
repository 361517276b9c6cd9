// Loads single bundles by name. Requests for the same bundle share one load.
//
//     loader.LoadWWW("ui/login.ab", eABLoadPriority::eHigh, LoadFromFileMode::eAuto,
//                    [](const std::string& name, const AssetBundleRefPtr& bundle, const std::string& error) {...});
//
// A load waits for a free slot, finds the current copy, downloads it first if necessary, and opens it. Each callback is
// called exactly once. A failed load is retried once automatically; after that it can be kept until the scripts decide
// what to do.
#pragma once

#include "client/assets/bundles/AssetBundleRef.h"
#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/PriorityData.h"
#include "engine/core/Signal.h"

namespace client {

enum class LoadFromFileMode { eAuto = 0, eSync = 1, eAsync = 2 };  // only eAsync opens files in the background
enum class LoadErrorResult { NoError = 0, LoadFromFile = 1, DownloadFile = 2 };
enum class AssetBundleLoadWaitMode { None = 0, SequenceTime = 1, Max = 2 };

// Settings for loading bundles. The game's configuration can change each of them by its name.
struct WWWAssetCallbackGroup {
    // how often a failed download is retried before the whole load counts as failed
    static inline int downloadRetryMax = 1;
    static inline int downloadRetryDelay = 1;  // seconds before a download is retried
    // if a bundle can't be opened even in a retry, forgets the downloaded copy, so that the file is downloaded again
    static inline bool removeLocalFileRecordWhenLoadError = false;
    // seconds to wait after a bundle couldn't be opened, before the load is retried or fails
    static inline float loadErrorWait = 0.2f;
    static inline bool alwaysLogLoadError = false;
    static inline bool logAssebundleLoadError = true;  // has no effect, but exists as an option
    static inline bool forceAssetBundleLoadFromFileSync = true;
    // Before a file is opened asynchronously, the loader can wait for some milliseconds, to spread the work. The
    // waiting time cycles through the multiples of one time slice, up to the given count.
    static inline AssetBundleLoadWaitMode waitBeforeLoadAssetBundle = AssetBundleLoadWaitMode::None;
    static inline int waitForFixedRandomTimeSlicesCount = 8;
    static inline float waitForFixedRandomTimeSlicesSeconds = 0.001f;
    static float NextWait();
};

class AssetBundleWWWLoader : public Component {
public:
    using Callback =
        std::function<void(const std::string& name, const AssetBundleRefPtr& bundle, const std::string& error)>;

    static inline bool IsCheckCRC = true;
    static inline int maxRetryCount = 1;  // retries of the whole load: the download, if any, and the opening
    static inline bool enableManualErrorLoadHandling = false;

    static void Initialize();
    static AssetBundleWWWLoader& Instance() { return *s_instance; }

    void LoadWWW(const std::string& name, eABLoadPriority priority, LoadFromFileMode mode, Callback callback);

    int GetLoadingCount() const { return int(m_LoadingWWWAssets.size()); }
    int GetWaitingForDownloadFinishCount() const;
    std::string ShowLoading() const;

    // Fired when a load has finally failed, if manual handling is enabled.
    Signal<void(const std::string& name, int loadErrorResult, int group)> m_ManualErrorLoadHandlingEvent;
    int GetErrorLoadCount() const { return int(m_ManualErrorLoadHandlingEntryList.size()); }
    // returns why the bundle or one of its dependencies couldn't be loaded, or NoError
    LoadErrorResult IsErrorLoad(const std::string& name) const;
    LoadErrorResult IsErrorLoad(int group) const;
    void RetryErrorLoadList();
    void DropErrorLoadList();

    void Update() override;

    BOOST_DESCRIBE_CLASS(AssetBundleWWWLoader, (Component), (), (), ())

private:
    struct Group : PriorityData {
        std::string assetBundleName;
        LoadFromFileMode loadFromFileMode = LoadFromFileMode::eAuto;
        std::vector<Callback> callbacks;
        int retryCount = 0;
        bool needDownload = false, isDownloaded = false;
        AssetBundleInfoPtr info;  // null if the file list has no such bundle
        Ref<Bundle> assetbundle;
        std::string error;
    };
    using Entry = std::shared_ptr<Group>;

    void AppendWWWAssetCallbackGroup(const Entry& entry);
    void StartNextLoading();
    Sequence Load(Entry entry);
    Sequence Fetch(Entry entry);
    Sequence Download(Entry entry);
    Sequence Open(Entry entry, eFileLocation location);
    void DoneLoading(const Entry& entry);
    bool AutoErrorLoadHandlingRetry(const Entry& entry, const std::string& error);
    bool ManualErrorLoadHandling(const Entry& entry);
    void Retry_Internal(const Entry& entry);
    static void Answer(Group& entry);
    static void OnFinish(Group& entry, const AssetBundleRefPtr& record, const std::string& error);
    std::vector<Entry> TakeErrorLoadList();
    static LoadErrorResult GetErrorLoadResult(const std::string& name);

    // all loads whose callbacks haven't been called yet
    std::unordered_map<std::string, Entry> m_TotalLoadingWWWAssets;
    std::vector<Entry> m_WaitingWWWAssets, m_LoadingWWWAssets, m_ManualErrorLoadHandlingEntryList;
    bool m_WaitingNeedSort = false;
    int s_LoadGUID = 0;
    static inline Ref<AssetBundleWWWLoader> s_instance;
};

}  // namespace client
