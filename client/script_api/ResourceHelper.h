// Downloaded content, for scripts: patching, background downloads, web requests, templates and archives.
//
//     local size, files = Lua.ResourceHelper.SetDownloadGroup(12, false, 5, onProgress, onResult)
//     if size > 0 then Lua.ResourceHelper.StartDownloadGroup(4) end
//
// Callbacks get errors as text, or nil if there was none. Sizes are in bytes.
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/gui/windows/IUIManager.h"

namespace client {

class ResourceHelper {
public:
    using Texts = std::vector<std::string>;
    using Error = std::optional<std::string>;
    using Text = std::optional<std::string>;
    using Done = Delegate<void()>;
    using GroupProgress =
        Delegate<void(int downloadCount, int maxCount, const std::string& filename, double fileSize, float speed)>;
    using GroupResult = Delegate<void(const Error& error, int groupId, int version)>;
    using FileResult = Delegate<void(const std::string& id, const Error& error)>;
    using OnDownloadCallback =
        Delegate<void(int code, int fileLen, const std::string& savePath, const Error& errorMessage)>;
    using CacheResult =
        Delegate<void(const std::string& downloadID, const Error& error, const std::string& filePath, double fileSize)>;
    using Reply = Delegate<void(const Text& reply, const Error& error)>;
    using ProgressList = std::optional<std::vector<DownloadProgressInfo>>;

    // ---- settings of later downloads
    static void UpdateDefine_SetTimeout(int bundleTimeout, int webTimeout);
    static void SetDownloadParam(float checkinterval, int count);
    static void SetUpdateParam(int GCInterval);
    static void SetDownloadCRCOptions(bool updateCRC, bool cacheCRC, bool assetCRC);
    static void UpdateManager_IsStopDownloadWhenError(bool stop);
    // These change nothing. If a script asks for something else than the existing behaviour, a warning is logged.
    static void FileWriteThread_UseThread(bool flag);
    static void ThreadPool_SetMaxThreads(int workerThreads, int completionPortThreads);

    // ---- file lists from the server
    static void DownloadCDNData(const std::string& serverUrl, const std::optional<Texts>& args,
                                const Delegate<void(const Error& error, const Text& result)>& callback);
    static void SetCDNBaseURL(const std::string& url);
    // Downloads a new file list. The callback gets the newest version in the list, or -1.
    static void DownloadFileListManifest(const std::string& resUrl, const std::string& crc,
                                         const Delegate<void(const Error& error, int topVersion)>& callback);
    // Switches to the best release that is already on the device, because the update can't be downloaded. Returns
    // whether it contains all the given files, undamaged.
    static bool UpdateManager_KeepRelease(const Texts& needed);

    // ---- download groups and their sizes
    static double GetTotalNeedUpdateFileSize(int groupid, bool checkFileExists, int& lastest_version,
                                             int& groupfileCount);
    static int GetRuntimeGroupDownloadCount(int groupID, bool checkFileExists, const std::optional<Texts>& sceneABFiles,
                                            int& lastest_version, double& groupFileSize);
    static int GetSceneFileDownloadCount(int sceneID, int groupID, bool checkFileExists,
                                         const std::optional<Texts>& sceneABFiles, int& lastest_version,
                                         double& groupFileSize);
    // Creates a download group of everything that the listed bundles need, but not of these bundles themselves. If the
    // group exists already, it is kept.
    static void MakeRuntimeGroup(int groupID, const std::optional<Texts>& sceneABFiles);
    static void MakeSceneDownloadGroup(int sceneID, int groupID, const std::optional<Texts>& sceneABFiles);
    static void UpdateManager_InitGroupList(const std::vector<int>& groupList);
    static double UpdateManager_GetGroupSize(int groupid);
    static double UpdateManager_CheckDownloadInGroup(int groupid);
    static double UpdateManager_GetFileSize(const std::string& abName);
    static bool CheckVersionDownloadBaseLua(int appSvnVersion);

    // ---- downloading a group
    // Chooses the group that StartDownloadGroup downloads. Returns the number of bytes to download, 0 if nothing is
    // missing, or -1 if the previous group isn't finished yet.
    static double SetDownloadGroup(int groupid, bool checkFileExists, int8_t priority, const GroupProgress& progress,
                                   const GroupResult& result, int& fileCount);
    static bool StartDownloadGroup(int maxDownload);
    static double DownloadGroup(int groupid, bool checkFileExists, int maxDownloadCount, int8_t priority,
                                const GroupProgress& progress, const GroupResult& result, int& fileCount);
    static void SetDownloadGroupForFileCount(const Variant&) {
        throw NotImplemented("download groups can't be split by the number of files");
    }
    static void StopDownloadGroup(bool cancelWWW);
    static bool GetCurrentGroupDownloadProgress(int& downloadedFileCount, int& totalFileCount,
                                                double& downloadedFileSize, double& totalFileSize);
    static int GetDownloading(int groupID, ProgressList& files);
    static int GetDownloading(ProgressList& files);

    // ---- packs of several download groups; there are none, since nothing fills their table
    static void UpdateManager_InitPackInfo(const Variant& packInfo) {}
    static double UpdateManager_GetPackSize(int packId);
    static double UpdateManager_CheckDownloadInPack(int packId);
    static std::optional<std::vector<int>> UpdateManager_GetPackFileCount(int packId);
    static std::vector<int> UpdateManager_GetNeedDownloadGroupInPack(int packId);
    static bool UpdateManager_CheckDownloadedAll();

    // ---- single files and bundles
    static bool IsFileDownloaded(const std::string& assetbundlename);
    static bool IsFileListDownloaded(const Texts& filenames);
    static bool IsAssetBundleAndDependenciesDownloaded(const std::string& assetbundlename);
    // Downloads all missing files of a bundle and its dependencies. Calls back once for each of them, and returns their
    // number.
    static int DownloadAssetBundleAndDependencies(const std::string& assetbundlename, int8_t priority, bool checkcrc,
                                                  const FileResult& callback);
    static void DownloadFiles(const Texts& files, int8_t priority, const std::string& downloadID, int& fileCount,
                              double& fileSize);
    static bool DownloadGroup(int groupID, int8_t priority, const std::string& downloadID, int& fileCount,
                              double& fileSize);
    static void DownloadGroupCallback(const CacheResult& callback);
    static void DirectDownloadFile(const std::string& url, const std::string& customID, const std::string& savePath,
                                   int fileSize, int64_t crc, const FileResult& callback);
    static void DirectDownloadBundle(const std::string& url, const std::string& filePath, int fileSize, int64_t crc,
                                     const FileResult& callback);
    // These start a download and return false. If the file is already up to date, they return true and don't call back.
    static bool DirectDownloadCachedFile(const std::string& url, const std::string& customID,
                                         const std::string& savePath, int fileSize, int64_t crc,
                                         const std::string& cacheID, const FileResult& callback);
    static bool DirectDownloadVersionedFile(const std::string& url, const std::string& customID,
                                            const std::string& savePath, int fileSize, int64_t crc, int versionID,
                                            const FileResult& callback);
    static Text CheckFileAndReadFileMetaPropertyValue(const std::string& file, const std::string& key,
                                                      const Text& defaultValue);
    static int CheckFileAndReadFileMetaPropertyValue(const std::string& file, const std::string& key, int defaultValue);
    static void WriteFileMetaProperty(const std::string& file, const std::string& key, const Variant& value);
    static void DownloadLarge(const std::string& url, const std::string& savePath, const std::string& where,
                              const OnDownloadCallback& callback, const Variant& progress, int fileLen,
                              const std::string& fileCRC);
    static void DownloadSmall(const std::string& url, const std::string& bundleName, const std::string& customID,
                              const OnDownloadCallback& callback, const Variant& progress, int fileLen,
                              const std::string& fileCRC);

    // ---- bundles that failed to load
    static int AssetBundleWWWLoader_GetErrorLoadCount();
    static int AssetBundleWWWLoader_IsErrorLoad(const std::string& assetBundleName);
    static void AssetBundleWWWLoader_ListenManualErrorLoadHandlingEvent(
        const Delegate<void(const std::string& assetBundleName, int kind, int group)>& callback);
    static void AssetBundleWWWLoader_RetryErrorLoadList();
    static void AssetBundleWWWLoader_DropErrorLoadList();

    // ---- returning to the installed version
    static void UpdateManager_DeleteGroup(int groupid, int deleteFilePreframe, const Done& callback);
    static void UpdateManager_DeleteAll(int deleteFilePreframe, const Done& callback);
    static void UpdateManager_ReInstall(int flag, const Done& callback);
    // ReLoadBinaryBundle opens the newest copies of the two script bundles, ReLoadConfigBundle that of the table
    // bundle.
    static void ReLoadBinaryBundle();
    static void ReLoadConfigBundle();
    static Texts WWWLoader_GetDownloading();
    static Texts WWWLoader_GetWaiting();

    // ---- web requests; a returned number can be passed to CancelHttpRequest
    static int HttpGetRequest(const std::string& url, const Reply& callback);
    static void WWWGet(const std::string& url, const Reply& callback);
    static int HttpPostRequest(const std::string& url, const Texts& args, const Reply& callback);
    static int HttpPostJsonRequest(const std::string& url, const Texts& args, const Texts& header,
                                   const Reply& callback);
    static int HttpPostJsonRequest2(const std::string& url, const std::string& postData, const Texts& header,
                                    const Reply& callback);
    static void HttpPostBI(const std::string& url, const Texts& args);
    static void CancelHttpRequest(int id);
    static void CancelAllHttpRequest();
    static void Ping(const std::string& address, float tick, float timeout,
                     const Delegate<void(const std::string& address, const std::string& answer, float time)>& callback);
    static int GetNetworkReachability();

    // ---- templates
    using OnTemplate = Delegate<void(const std::string& key, const std::shared_ptr<Template>& loaded)>;
    using OnObject = Delegate<void(const std::string& key, SceneObject* copy)>;
    static void LoadAssetAsGameObject(const std::string& assetBundleName, const std::string& assetName,
                                      const std::string& key, const OnTemplate& callback, bool syncAsset);
    static void LoadAssetAsGameObjectInstantiate(const std::string& assetBundleName, const std::string& assetName,
                                                 const std::string& key, const OnObject& callback, bool syncAsset);
    // Loads the bundle's main template and keeps it for CloneGameObject. Returns true if it has been loaded before.
    static bool LoadPrefab(const std::string& assetBundleName, const Delegate<void(const std::string& name)>& callback,
                           bool syncAsset);
    static SceneObject* CloneGameObject(const std::string& assetBundleName, Transform* parent,
                                        const std::string& abName, bool instantiateInWorldSpace);
    static SceneObject* CloneGameObject(const SceneObject& gameObject, Transform* parent, const std::string& abName,
                                        bool instantiateInWorldSpace);
    static SceneObject* CloneGameObject(const Template& gameObject, Transform* parent, const std::string& abName,
                                        bool instantiateInWorldSpace) {
        return CloneGameObject(gameObject.root(), parent, abName, instantiateInWorldSpace);
    }
    static void UnloadPrefab(const std::string& assetBundleName);
    // Releases the templates whose bundle has at most `refCount` references, or all of them if that is 0. Returns how
    // many remain.
    static int UnloadAllPrefab(int refCount);
    static void UpdateScript_LoadGameObjectFromBundle(const std::string& assetBundleName, const std::string& assetName,
                                                      const Delegate<void(Template* loaded)>& callback, bool syncAB,
                                                      bool syncAsset);
    // ---- windows of the update screen; the functions of `table` handle the window's events
    static IUIWindow* UpdateScript_CreateWindow(const Template& gameObject, int canvasIndex, const std::string& abname);
    static void UpdateScript_ShowWindow(const std::string& assetBundleName, const std::string& assetName,
                                        int canvasIndex, const ScriptTable& table,
                                        const Delegate<void(const std::string& name, IUIWindow* window)>& callback);
    static void UpdateScript_BindUILoading(const IUIWindow& window);
    static void UpdateScript_CloseUILoading();

    // ---- pools and bundles
    static void AssetPoolLoader_Preload(const std::string& poolName, const std::string& assetBundle,
                                        const std::string& assetName);
    static void AssetPoolLoader_SetCache(const std::string& poolName, const std::string& assetbundleName,
                                         const std::string& assetName, bool flag);
    // Clears the pool with this name, or all pools if the name is empty.
    static void AssetPoolLoader_ClearCache(const std::string& poolName);
    static void AssetBundleCacheManager_SetDependencies(const std::string& name, const Texts& dep);
    static void AssetbundleProperty_MarkAssetBundleStatic(const std::string& name);

    // ---- tables, archives, device
    static void ReloadRawData(const std::string& key);
    static void ReloadAllRawData();
    using OnCode = Delegate<void(int code)>;
    // Unpacks an archive. The callback gets a code: 0 success, 11 wrong checksum, 12 the archive can't be unpacked.
    static void Unzip(const std::string& zipFileName, const std::string& destFoldName, const Text& fileCRC,
                      const OnCode& callback);
    static void Unzip(const std::string& zipFileName, const std::string& zipfileContent,
                      const std::string& destFoldName, const Text& fileCRC, const OnCode& callback);
    static void FileCRC(const std::string& zipFileName, const std::string& destFoldName, const Text& fileCRC,
                        const OnCode& callback);
    static Text GetSystemInfo(const std::string& key);
    static bool GetSystemInfo_SupportsTextureFormat(const std::string& key);
    static void LogPointInternal_LogFile(const std::string& key, const std::string& val) {}

    BOOST_DESCRIBE_CLASS(
        ResourceHelper, (),
        (UpdateDefine_SetTimeout, SetDownloadParam, SetUpdateParam, SetDownloadCRCOptions,
         UpdateManager_IsStopDownloadWhenError, FileWriteThread_UseThread, ThreadPool_SetMaxThreads, DownloadCDNData,
         SetCDNBaseURL, DownloadFileListManifest, UpdateManager_KeepRelease, GetTotalNeedUpdateFileSize,
         GetRuntimeGroupDownloadCount, GetSceneFileDownloadCount, MakeRuntimeGroup, MakeSceneDownloadGroup,
         UpdateManager_InitGroupList, UpdateManager_GetGroupSize, UpdateManager_CheckDownloadInGroup,
         UpdateManager_GetFileSize, CheckVersionDownloadBaseLua, SetDownloadGroup, StartDownloadGroup,
         (double(int, bool, int, int8_t, const GroupProgress&, const GroupResult&, int&))DownloadGroup,
         (bool(int, int8_t, const std::string&, int&, double&))DownloadGroup, SetDownloadGroupForFileCount,
         StopDownloadGroup, GetCurrentGroupDownloadProgress, (int(int, ProgressList&))GetDownloading,
         (int(ProgressList&))GetDownloading, UpdateManager_InitPackInfo, UpdateManager_GetPackSize,
         UpdateManager_CheckDownloadInPack, UpdateManager_GetPackFileCount, UpdateManager_GetNeedDownloadGroupInPack,
         UpdateManager_CheckDownloadedAll, IsFileDownloaded, IsFileListDownloaded,
         IsAssetBundleAndDependenciesDownloaded, DownloadAssetBundleAndDependencies, DownloadFiles,
         DownloadGroupCallback, DirectDownloadFile, DirectDownloadBundle, DirectDownloadCachedFile,
         DirectDownloadVersionedFile,
         (Text(const std::string&, const std::string&, const Text&))CheckFileAndReadFileMetaPropertyValue,
         (int(const std::string&, const std::string&, int))CheckFileAndReadFileMetaPropertyValue, WriteFileMetaProperty,
         DownloadLarge, DownloadSmall, AssetBundleWWWLoader_GetErrorLoadCount, AssetBundleWWWLoader_IsErrorLoad,
         AssetBundleWWWLoader_ListenManualErrorLoadHandlingEvent, AssetBundleWWWLoader_RetryErrorLoadList,
         AssetBundleWWWLoader_DropErrorLoadList, UpdateManager_DeleteGroup, UpdateManager_DeleteAll,
         UpdateManager_ReInstall, ReLoadBinaryBundle, ReLoadConfigBundle, WWWLoader_GetDownloading,
         WWWLoader_GetWaiting, HttpGetRequest, WWWGet, HttpPostRequest, HttpPostJsonRequest, HttpPostJsonRequest2,
         HttpPostBI, CancelHttpRequest, CancelAllHttpRequest, Ping, GetNetworkReachability, LoadAssetAsGameObject,
         LoadAssetAsGameObjectInstantiate, LoadPrefab,
         (SceneObject * (const std::string&, Transform*, const std::string&, bool)) CloneGameObject,
         (SceneObject * (const SceneObject&, Transform*, const std::string&, bool)) CloneGameObject,
         (SceneObject * (const Template&, Transform*, const std::string&, bool)) CloneGameObject, UnloadPrefab,
         UnloadAllPrefab, UpdateScript_LoadGameObjectFromBundle, UpdateScript_CreateWindow, UpdateScript_ShowWindow,
         UpdateScript_BindUILoading, UpdateScript_CloseUILoading, AssetPoolLoader_Preload, AssetPoolLoader_SetCache,
         AssetPoolLoader_ClearCache, AssetBundleCacheManager_SetDependencies, AssetbundleProperty_MarkAssetBundleStatic,
         ReloadRawData, ReloadAllRawData,
         (void(const std::string&, const std::string&, const Text&, const OnCode&))Unzip,
         (void(const std::string&, const std::string&, const std::string&, const Text&, const OnCode&))Unzip, FileCRC,
         GetSystemInfo, GetSystemInfo_SupportsTextureFormat, LogPointInternal_LogFile),
        (), ())
};

}  // namespace client
