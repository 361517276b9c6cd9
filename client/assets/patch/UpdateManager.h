// Keeps the client's bundles up to date with the content server: knows where the current copy of each bundle is and
// what has to be downloaded.
//
//     eFileLocation location;
//     AssetBundleInfoPtr info;
//     if (updates.CheckDownload("ui/login.ab", location, info)) queue.StartDownload(info, ...);
//     else Open(info->GetAssetBundleFullPath(location));
//
// It combines three sources: the file list that came with the program, the list of the release in use, and the table of
// downloaded files. README.md explains how the release is chosen.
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
    static inline bool isCheckCRC = true;                // verifies the files of group downloads
    static inline bool isStopDownloadWhenError = false;  // a failed file cancels the rest of its group
    static inline int oldTopVersion = 0;                 // version of the newest list on disk
    // Number of files of a group after which `collectGarbage` is called again. Below 1: it is never called.
    static inline int intevalOfGC = -1;
    static inline std::function<void()> collectGarbage;

    // Reads the file lists and the table of downloaded files. Throws if the program's own list can't be read.
    Sequence Initialize();

    eFileLocation GetLocalFile(std::string_view path, FileAssetInfo& info) const;
    // Returns whether the bundle must be downloaded. `info` is its entry in the current list.
    bool CheckDownload(std::string_view path, eFileLocation& location, AssetBundleInfoPtr& info) const;
    bool IsNeedDownload(std::string_view path) const;

    // Verifies a downloaded file before it is opened. Its checksum is computed once per run, for large files on a
    // worker thread. A damaged file counts as missing from then on.
    Sequence Verify(std::string path);
    void VerifyNow(const std::string& path);
    // Marks a downloaded file as damaged, so that it is downloaded again. Returns false if another copy of the file is
    // in use.
    bool CountAsMissing(const std::string& path, const std::string& reason);
    // Opens the best copy on the device, if the current version can't be downloaded because of `error`. Returns null if
    // there is none.
    Bundle* OpenWhatIsHere(const AssetBundleInfo& current, const std::string& error);

    // Records whether a download from the content server has stalled. Call this after each download; the next two
    // functions depend on it.
    void NoteAnswer(const std::string& path, bool hasStalled);
    // Returns whether an older copy should be used immediately, while a newer one may be downloaded in the background.
    bool ServesOlder(const std::string& path) const;
    // Returns whether callers should wait for the download of this file.
    bool IsWorthWaiting(const std::string& path) const;

    // Returns the file's entry in the current list, or null if there is none.
    AssetBundleInfoPtr GetAssetBundleInfo(std::string_view path) const { return external_.Find(path); }
    int64_t GetFileSize(std::string_view path) const;
    std::optional<int> GetLocalFileVersion(std::string_view path) const;
    const AssetBundleInfoList& serverAssetBundleListExternal() const { return external_; }

    // Throws if `target` is one of the game's own files, or a record of which files are in use. Must be called before
    // downloading a file that isn't in the file lists, so that it can't replace them.
    void RefuseOwnFile(const std::string& target) const;

    // Sets the address of the content server, where files are at "base/version/path".
    void SetCDNBaseURL(const std::string& url);
    bool hasCDNBaseURL() const { return !m_CDNURL.empty(); }
    std::string MakeDownloadURL(const AssetBundleInfo& info) const;
    std::string GetDownloadURL(std::string_view path) const;  // empty if the file is unknown

    // Requests information from the server, which the scripts interpret. With `arguments` (name, value, name,
    // value...), even an empty list, it posts a form.
    void DownloadCDNData(const std::string& serverURL, const std::optional<std::vector<std::string>>& arguments,
                         std::function<void(const std::string& error, const std::string& text)> callback);
    // Downloads a new file list. `md5` is lower-case hex, or empty. The callback's version is -1 if the old list stays
    // in use.
    using ListCallback = std::function<void(const std::string& error, int topVersion)>;
    void DownloadFileListManifest(const std::string& url, const std::string& md5, ListCallback callback);

    // Chooses the release to use when an update isn't possible: it may be an incomplete one, or the program's own.
    // Returns whether all `needed` files are available; each of them is read again to verify it.
    bool KeepRelease(const std::vector<std::string>& needed);
    // Returns whether a complete downloaded release is on this device.
    bool HasWholeRelease() { return IsWhole(lastWhole_) || IsWhole(offered_); }
    static bool WasAnyWhole();
    // Returns whether the file has been downloaded, even if it still waits for the rest of its release.
    bool HasArrived(const AssetBundleInfo& info);
    // Moves a waiting file to its final path before the rest of its release has arrived. Returns false if the file
    // isn't waiting.
    bool TakePlace(const AssetBundleInfo& info);
    // Records the checksum of a file that has just been verified.
    void NoteSum(const std::string& file, int64_t crc) { sums_.Note(file, crc); }

    // Change the table of downloaded files. Each call saves it.
    void UpdateLocalFileVersion(const AssetBundleInfo& info);
    void RemoveLocalVersionFileRecord(const std::string& path);
    void RevertLocalVersionFile(int group);
    void CreateLocalVersionFile();

    // Delete downloaded files, so that the files that came with the program are used. ReInstall and PartialReInstall
    // delete only the base group, FullReInstall deletes all groups.
    void ReInstall(int flag, std::function<void()> callback);
    Sequence PartialReInstall(int flag, std::function<void()> callback);
    Sequence FullReInstall();
    // Delete downloaded files, `count` + 1 per frame.
    void DeleteGroup(int group, int count, std::function<void()> callback);
    void DeleteAll(int count, std::function<void()> callback);

    // Download groups. Only one group is downloaded at a time. Its callback is called once, with an empty error if all
    // files have arrived.
    using GroupCallback = std::function<void(const std::string& error, int group, int version)>;
    struct GroupNeed {
        int latestVersion = 0;
        int64_t size = 0;
        std::vector<AssetBundleInfoPtr> files;
    };
    const std::vector<AssetBundleInfoPtr>* GetAssetBundleGroup(int group);
    // Adds a group that was assembled at run time. Throws if its id is taken.
    void SetAssetBundleGroup(int group, std::vector<AssetBundleInfoPtr> files);
    std::vector<std::string> GetAssetbundlesByGroupID(int group);
    GroupNeed GetTotalNeedUpdateFileSize(int group);
    // Prepares the download of a group, which StartDownloadGroup then starts. Returns the number of bytes to download,
    // 0 if nothing is needed (`result` isn't called then), or -1 if the previous group isn't finished yet.
    int64_t SetDownloadGroup(int group, eABLoadPriority priority, UpdateDefines::OnDownloadProgress progress,
                             GroupCallback result, int& fileCount);
    bool StartDownloadGroup();
    int64_t DownloadGroup(int group, eABLoadPriority priority, UpdateDefines::OnDownloadProgress progress,
                          GroupCallback result, int& fileCount);
    // Cancels the current group. Its callback isn't called.
    void Stop();
    DownloadEntry* currentDownloadingGroup() const { return m_currentDownload.get(); }
    bool IsBusy() const { return m_currentDownload != nullptr; }

    PackInfoTable packInfo;
    // Returns the id, size and file count of each group in the pack that needs a download.
    std::vector<int64_t> GetTotalNeedUpdatePackageSize(int pack);

    // Returns whether one of the files that needed a download in this run only takes effect after a restart.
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

    // Choosing the release: UpdateManagerRelease.cpp.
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

    AssetBundleInfoList internal_, external_;  // files that came with the program; files of the release in use
    AssetBundleInfoList offered_, lastWhole_;  // latest list from the server; last complete release
    GroupLookup m_ServerAssetBundleGroupExternal;
    LocalVersionTable m_LocalVersion;
    FileSums sums_;
    PathLock folder_{GamePath::writableAssetBundlePath};  // other clients may use the same folder
    std::shared_ptr<DownloadEntry> m_currentDownload;
    GroupCallback m_finishDownload;
    std::string m_CDNURL;
    std::vector<std::string> m_rebootAssetBundleList;
    std::optional<double> silentSince_;
    double lastStall_ = 0;           // real time at which a download last stalled
    std::set<std::string> stalled_;  // files whose last download stalled
    bool m_IsNeedReboot = false;
    bool isFromServer_ = false;  // offered_ came from the server in this run, not from disk
    bool isKept_ = false;        // the release in use stays until the server's next list arrives
};

}  // namespace client
