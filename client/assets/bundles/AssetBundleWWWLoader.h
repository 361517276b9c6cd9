// Turns one bundle's name into one open bundle, for everybody who asks for it meanwhile.
//
//     loader.LoadWWW("ui/login.ab", eABLoadPriority::eHigh, LoadFromFileMode::eAuto,
//                    [](const std::string& name, const AssetBundleRefPtr& bundle, const std::string& error) {...});
//
// Waits for a free place, finds the current copy, downloads it first when it has to, opens it. Every request is
// answered exactly once; what failed is tried again once by itself, and may then be parked for the scripts to decide.
#pragma once

#include "client/assets/bundles/AssetBundleRef.h"
#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/PriorityData.h"
#include "engine/core/Signal.h"

namespace client {

enum class LoadFromFileMode { eAuto = 0, eSync = 1, eAsync = 2 };  // only the last one opens files beside the frame
enum class LoadErrorResult { NoError = 0, LoadFromFile = 1, DownloadFile = 2 };
enum class AssetBundleLoadWaitMode { None = 0, SequenceTime = 1, Max = 2 };

// The switches, by the names that the configuration uses.
struct WWWAssetCallbackGroup {
    static inline int downloadRetryMax = 1;                         // of the download alone
    static inline int downloadRetryDelay = 1;                       // seconds
    static inline bool removeLocalFileRecordWhenLoadError = false;  // so that it is downloaded anew
    static inline float loadErrorWait = 0.2f;                       // seconds
    static inline bool alwaysLogLoadError = false;
    static inline bool logAssebundleLoadError = true;  // for the option registry only
    static inline bool forceAssetBundleLoadFromFileSync = true;
    // Asynchronous openings may be spread over a few milliseconds: each waits the next of so many lengths.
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
    static inline int maxRetryCount = 1;  // of all of it: the download, if any, and the opening
    static inline bool enableManualErrorLoadHandling = false;

    static void Initialize();
    static AssetBundleWWWLoader& Instance() { return *s_instance; }

    void LoadWWW(const std::string& name, eABLoadPriority priority, LoadFromFileMode mode, Callback callback);

    int GetLoadingCount() const { return int(m_LoadingWWWAssets.size()); }
    int GetWaitingForDownloadFinishCount() const;
    std::string ShowLoading() const;

    // What failed for good, while manual handling is on.
    Signal<void(const std::string& name, int loadErrorResult, int group)> m_ManualErrorLoadHandlingEvent;
    int GetErrorLoadCount() const { return int(m_ManualErrorLoadHandlingEntryList.size()); }
    LoadErrorResult IsErrorLoad(const std::string& name) const;  // the bundle or one that it needs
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
        AssetBundleInfoPtr info;  // none for a name that the file list doesn't have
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

    std::unordered_map<std::string, Entry> m_TotalLoadingWWWAssets;  // all that aren't answered yet
    std::vector<Entry> m_WaitingWWWAssets, m_LoadingWWWAssets, m_ManualErrorLoadHandlingEntryList;
    bool m_WaitingNeedSort = false;
    int s_LoadGUID = 0;
    static inline Ref<AssetBundleWWWLoader> s_instance;
};

}  // namespace client
