// Keeps the client's bundles in step with the content server: knows where each bundle's current copy lives and what has
// to be downloaded.
//
//     eFileLocation location;
//     AssetBundleInfoPtr info;
//     if (updates.CheckDownload("ui/login.ab", location, info)) queue.StartDownload(info, ...);
//     else Open(info->GetAssetBundleFullPath(location));
//
// Three catalogues answer: the file list that came with the program, the one that counts now, and the table of what stands
// in the writable folder. Which list counts, README.md tells.
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/FileSums.h"
#include "client/assets/patch/LocalVersionTable.h"
#include "client/assets/patch/PackInfo.h"
#include "client/assets/patch/PathLock.h"
#include "client/assets/patch/PriorityData.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/config/GamePath.h"

namespace engine {
class Bundle;
}

namespace client {

class DownloadEntry;

class UpdateManager : public SharedSingletonBehaviour<UpdateManager> {
public:
    static inline bool isCheckCRC = true;                // of files that group downloads fetch
    static inline bool isStopDownloadWhenError = false;  // on: a file that fails stops the rest of its group
    static inline int oldTopVersion = 0;                 // of the newest list on disk
    // After every so many files of a group; below 1 never.
    static inline int intevalOfGC = -1;
    static inline std::function<void()> collectGarbage;

    // Reads the lists and the table. Throws when the program's own list can't be read.
    Sequence Initialize();

    eFileLocation GetLocalFile(std::string_view path, FileAssetInfo& info) const;
    // True when a download is needed. `info` is the current list's entry.
    bool CheckDownload(std::string_view path, eFileLocation& location, AssetBundleInfoPtr& info) const;
    bool IsNeedDownload(std::string_view path) const;

    // Before a downloaded file opens: is it as the server has it? Once in a run its bytes are summed, those of large files
    // on a worker. One that is damaged counts as missing from then on.
    Sequence Verify(std::string path);
    void VerifyNow(const std::string& path);
    // It can't be read after all. False when another copy was in use.
    bool CountAsMissing(const std::string& path, const std::string& reason);
    // The best copy that is here, when the current one can't be had because of `error`. None when there is nothing.
    Bundle* OpenWhatIsHere(const AssetBundleInfo& current, const std::string& error);

    // When the content server falls silent: told after each download from it,
    void NoteAnswer(const std::string& path, bool hasStalled);
    // whether the older copy is to serve at once, while the newer one may come in by and by,
    bool ServesOlder(const std::string& path) const;
    // and whether anybody is to wait for a download.
    bool IsWorthWaiting(const std::string& path) const;

    // None when the current list doesn't have it.
    AssetBundleInfoPtr GetAssetBundleInfo(std::string_view path) const { return external_.Find(path); }
    int64_t GetFileSize(std::string_view path) const;
    std::optional<int> GetLocalFileVersion(std::string_view path) const;
    const AssetBundleInfoList& serverAssetBundleListExternal() const { return external_; }

    // Before anybody else's download: throws when it would take the place of one of the game's own files, or of what tells
    // which of them play.
    void RefuseOwnFile(const std::string& target) const;

    // Files lie at "base/version/path".
    void SetCDNBaseURL(const std::string& url);
    bool hasCDNBaseURL() const { return !m_CDNURL.empty(); }
    std::string MakeDownloadURL(const AssetBundleInfo& info) const;
    std::string GetDownloadURL(std::string_view path) const;  // empty for an unknown file

    // Asks the server what there is; with arguments (name, value, name, value...), even none, by posting a form. The
    // answer is the scripts' to read.
    void DownloadCDNData(const std::string& serverURL, const std::optional<std::vector<std::string>>& arguments,
                         std::function<void(const std::string& error, const std::string& text)> callback);
    // Fetches a new file list. `md5` in lower-case hex, or empty. The version is -1 when the old list stays.
    using ListCallback = std::function<void(const std::string& error, int topVersion)>;
    void DownloadFileListManifest(const std::string& url, const std::string& md5, ListCallback callback);

    // When an update can't be had: picks the release that plays from here on, be it what is left of one, or the program's
    // own. Whether it has these files, as they should be: each is read anew.
    bool KeepRelease(const std::vector<std::string>& needed);
    // Whether one that was downloaded is here whole.
    bool HasWholeRelease() { return IsWhole(lastWhole_) || IsWhole(offered_); }
    static bool WasAnyWhole();
    // Whether it needn't be downloaded any more, though it may still wait for the rest of its release.
    bool HasArrived(const AssetBundleInfo& info);
    // For who needs a file before the others of its release have come. False when it doesn't wait.
    bool TakePlace(const AssetBundleInfo& info);
    // Its bytes have just been tested.
    void NoteSum(const std::string& file, int64_t crc) { sums_.Note(file, crc); }

    // What stands in the writable folder. Each call saves the table.
    void UpdateLocalFileVersion(const AssetBundleInfo& info);
    void RemoveLocalVersionFileRecord(const std::string& path);
    void RevertLocalVersionFile(int group);
    void CreateLocalVersionFile();

    // Back to what came with the program: the base group, or everything.
    void ReInstall(int flag, std::function<void()> callback);
    Sequence PartialReInstall(int flag, std::function<void()> callback);
    Sequence FullReInstall();
    // Deletes downloaded files, `count` + 1 a frame.
    void DeleteGroup(int group, int count, std::function<void()> callback);
    void DeleteAll(int count, std::function<void()> callback);

    // Groups. One is downloaded at a time; its result comes once, with an empty error when all has arrived.
    using GroupCallback = std::function<void(const std::string& error, int group, int version)>;
    struct GroupNeed {
        int latestVersion = 0;
        int64_t size = 0;
        std::vector<AssetBundleInfoPtr> files;
    };
    const std::vector<AssetBundleInfoPtr>* GetAssetBundleGroup(int group);
    // A group put together at run time. Throws when there is one of that number.
    void SetAssetBundleGroup(int group, std::vector<AssetBundleInfoPtr> files);
    std::vector<std::string> GetAssetbundlesByGroupID(int group);
    GroupNeed GetTotalNeedUpdateFileSize(int group);
    // Bytes to download; 0 when nothing is needed, and then no result comes; -1 while another group is set.
    int64_t SetDownloadGroup(int group, eABLoadPriority priority, UpdateDefines::OnDownloadProgress progress,
                             GroupCallback result, int& fileCount);
    bool StartDownloadGroup();
    int64_t DownloadGroup(int group, eABLoadPriority priority, UpdateDefines::OnDownloadProgress progress,
                          GroupCallback result, int& fileCount);
    // Forgets the group that is set; its result never comes.
    void Stop();
    DownloadEntry* currentDownloadingGroup() const { return m_currentDownload.get(); }
    bool IsBusy() const { return m_currentDownload != nullptr; }

    PackInfoTable packInfo;
    // Group, size and file count of each group of the pack that needs a download.
    std::vector<int64_t> GetTotalNeedUpdatePackageSize(int pack);

    // A file that a group download needs only works after a restart.
    bool CheckVersionDownloadBaseLua() const { return m_IsNeedReboot; }

    static std::string AbsoluteLocalABInfoFile();
    static std::string AbsoluteServerABInfoFileExternal();
    static std::string AbsoluteServerABInfoFileInternal();

    BOOST_DESCRIBE_CLASS(UpdateManager, (Component), (), (), ())

private:
    friend class DownloadEntry;
    using GroupLookup = std::unordered_map<int, std::vector<AssetBundleInfoPtr>>;
    GroupLookup& InitialGroupLookup();
    GroupNeed TakeWhatWaits(GroupNeed need);
    void OnFinish(DownloadEntry& entry, std::string error);
    AssetBundleInfoPtr FindListedCopy(const std::string& path) const;
    static void CollectGarbageAfter(int fileCount);
    void ReadWhatNeedsRestart();
    void NoteRestart(const std::string& path);

    Sequence ReadResourceInfoListInternal(bool copyToExternal);
    AssetBundleInfoList ReadResourceInfoListExternal();
    Sequence DownloadList(std::string url, std::string md5, ListCallback callback);
    Sequence OnDownloadFileListManifest(Bytes bytes, ListCallback callback);

    // Which release plays: UpdateManagerRelease.cpp.
    Sequence ReadReleases();
    void ForgetReleases();
    Sequence LearnWhatIsHere(const AssetBundleInfoList& release);
    bool PickRelease();
    void PlayWhatIsLeft();
    bool IsWhole(const AssetBundleInfoList& release);
    bool IsShipped(const AssetBundleInfo& info) const;
    bool IsInPlace(const AssetBundleInfo& info);
    bool IsBeside(const AssetBundleInfo& info);
    bool TakePlaces(AssetBundleInfoList release);
    bool Settle(const AssetBundleInfoList& release, const std::vector<AssetBundleInfoPtr>& waiting);
    void LetIn(const std::vector<AssetBundleInfoPtr>& files);
    AssetBundleInfo FindInPlaceOf(const AssetBundleInfo& info);
    void RemoveOutdated();
    void KeepList(const AssetBundleInfoList& release) const;
    void Follow(const AssetBundleInfoList& release, bool isWhole = false);

    void DeleteAllDataInWritableAssetBundlePath();
    Sequence DODeleteGroup(int group, int count, std::function<void()> callback);
    Sequence DODeleteAll(int count, std::function<void()> callback);
    Sequence DeleteFiles(std::vector<std::string> paths, int count);
    void ForgetGroupsWith(const std::vector<std::string>& deleted);
    void SaveLocalVersionFile() const;

    AssetBundleInfoList internal_, external_;  // what came with the program; what counts now
    AssetBundleInfoList offered_, lastWhole_;  // by the server, if only once; the last one that was here whole
    GroupLookup m_ServerAssetBundleGroupExternal;
    LocalVersionTable m_LocalVersion;
    FileSums sums_;
    PathLock folder_{GamePath::writableAssetBundlePath};  // where others may play, too
    std::shared_ptr<DownloadEntry> m_currentDownload;
    GroupCallback m_finishDownload;
    std::string m_CDNURL;
    std::vector<std::string> m_rebootAssetBundleList;
    std::optional<double> silentSince_;
    double lastStall_ = 0;           // real time
    std::set<std::string> stalled_;  // the files whose last download did
    bool m_IsNeedReboot = false;
    bool isFromServer_ = false;  // what is offered: else it is what was on the disk
    bool isKept_ = false;        // what plays now, until the server's next list comes
};

}  // namespace client
