// Script functions for patching, download groups and single downloads.
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/patch/DownloadEntry.h"
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateCacheManager.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/FileMetaPropertyManager.h"
#include "client/frame/config/GamePath.h"
#include "client/script_api/ResourceHelper.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/jobs/ThreadPool.h"

namespace client {
namespace {

template <class T>
T& Needed() {
    if (T* instance = T::Instance()) return *instance;
    throw InvalidOperation(fmt::format("{} isn't there yet", TypeOf<T>().fullName));
}
UpdateManager& Updates() {
    return Needed<UpdateManager>();
}

ResourceHelper::Error OrNil(const std::string& error) {
    return error.empty() ? std::nullopt : std::optional(error);
}

UpdateManager::GroupCallback ForScript(const ResourceHelper::GroupResult& result) {
    return [result](const std::string& error, int group, int version) { result(OrNil(error), group, version); };
}

void BuildGroup(int group, const ResourceHelper::Texts& bundles) {
    if (Updates().GetAssetBundleGroup(group)) return;
    std::vector<AssetBundleInfoPtr> files;
    for (const std::string& bundle : bundles)
        for (const std::string& needed : AssetBundleCacheManager::Instance().GetDependencies(bundle))
            if (AssetBundleInfoPtr info = Updates().GetAssetBundleInfo(needed); info && !Contains(files, info))
                files.push_back(info);
    std::stable_sort(files.begin(), files.end(), [](auto& a, auto& b) { return a->version > b->version; });
    Updates().SetAssetBundleGroup(group, std::move(files));
}

int CountNeeded(int group, int& latestVersion, double& size) {
    UpdateManager::GroupNeed need = Updates().GetTotalNeedUpdateFileSize(group);
    latestVersion = need.latestVersion;
    size = double(need.size);
    return int(need.files.size());
}

// Numbers the downloads, since several may have the same target file.
int nextDownload = 0;

Sequence Download(std::string url, std::string id, std::string savePath, int64_t length, int64_t crc,
                  ResourceHelper::FileResult callback) {
    auto download = std::make_shared<KilnWebRequestFileDownloader>(url, savePath, length, ++nextDownload);
    download->crc = crc;
    co_await KilnWebRequestFileDownloader::SendWebRequest(download);
    std::error_code ignored;
    // a failed download leaves a temporary file, which no later download would overwrite, because each has its own
    if (!download->error.empty()) fs::remove(download->TemporaryPath(), ignored);
    callback(id, OrNil(download->error));
}

void StartDownload(const std::string& url, const std::string& id, const std::string& savePath, int64_t length,
                   int64_t crc, const ResourceHelper::FileResult& callback) {
    Updates().RefuseOwnFile(savePath);
    Needed<WWWLoader>().StartSequence(Download(url, id, savePath, length, crc, callback));
}

std::string BundlePath(const std::string& name) {
    return JoinInside(GamePath::writableAssetBundlePath, name).string();
}

// Wraps the script's callback: after a successful download, first saves `key` and `value` in the file's ".fmeta" file.
template <class T>
ResourceHelper::FileResult Noting(const std::string& file, const char* key, T value,
                                  const ResourceHelper::FileResult& callback) {
    return [=](const std::string& id, const ResourceHelper::Error& error) {
        if (!error) FileMetaPropertyManager::Instance().WriteFileMetaProperty(file, key, value);
        callback(id, error);
    };
}

}  // namespace

// ---- settings of later downloads

void ResourceHelper::UpdateDefine_SetTimeout(int bundleTimeout, int webTimeout) {
    UpdateDefines::downloadFileListManifestTimeout = bundleTimeout;
    UpdateDefines::webRequestTimeout = webTimeout;
}
void ResourceHelper::SetDownloadParam(float checkinterval, int count) {
    WWWLoader::downloadTimeCheckInterval = checkinterval;
    WWWLoader::downloadingMax = count;
}
void ResourceHelper::SetUpdateParam(int GCInterval) {
    UpdateManager::intevalOfGC = GCInterval;
}
void ResourceHelper::SetDownloadCRCOptions(bool updateCRC, bool cacheCRC, bool assetCRC) {
    UpdateManager::isCheckCRC = updateCRC;
    UpdateCacheManager::IsCheckCRC = cacheCRC;
    AssetBundleWWWLoader::IsCheckCRC = assetCRC;
}
void ResourceHelper::UpdateManager_IsStopDownloadWhenError(bool stop) {
    UpdateManager::isStopDownloadWhenError = stop;
}
void ResourceHelper::ThreadPool_SetMaxThreads(int workerThreads, int completionPortThreads) {
    LogWarning("ThreadPool.SetMaxThreads {} {}: the pool keeps its {} threads, one for each core", workerThreads,
               completionPortThreads, ThreadPool::Shared().size());
}
void ResourceHelper::FileWriteThread_UseThread(bool flag) {
    if (!flag) LogWarning("FileWriteThread_UseThread false: files are always written on a background thread");
}

// ---- file lists from the server

void ResourceHelper::DownloadCDNData(const std::string& serverUrl, const std::optional<Texts>& args,
                                     const Delegate<void(const Error&, const Text&)>& callback) {
    Updates().DownloadCDNData(serverUrl, args, [callback](const std::string& error, const std::string& text) {
        error.empty() ? callback(std::nullopt, text) : callback(error, std::nullopt);
    });
}
void ResourceHelper::SetCDNBaseURL(const std::string& url) {
    Updates().SetCDNBaseURL(url);
}
void ResourceHelper::DownloadFileListManifest(const std::string& resUrl, const std::string& crc,
                                              const Delegate<void(const Error&, int)>& callback) {
    Updates().DownloadFileListManifest(
        resUrl, crc, [callback](const std::string& error, int version) { callback(OrNil(error), version); });
}

bool ResourceHelper::UpdateManager_KeepRelease(const Texts& needed) {
    return Updates().KeepRelease(needed);
}

// ---- download groups and their sizes

double ResourceHelper::GetTotalNeedUpdateFileSize(int groupid, bool, int& lastest_version, int& groupfileCount) {
    double size = 0;
    groupfileCount = CountNeeded(groupid, lastest_version, size);
    return size;
}

int ResourceHelper::GetRuntimeGroupDownloadCount(int groupID, bool, const std::optional<Texts>& sceneABFiles,
                                                 int& lastest_version, double& groupFileSize) {
    if (!UpdateDefines::IsRuntimeGroup(groupID)) {
        LogError("Runtime Download Group ID Must Be < {}", UpdateDefines::RUNTIME_GROUPID_BASE);
        return 0;
    }
    MakeRuntimeGroup(groupID, sceneABFiles);
    return CountNeeded(groupID, lastest_version, groupFileSize);
}

int ResourceHelper::GetSceneFileDownloadCount(int sceneID, int groupID, bool, const std::optional<Texts>& sceneABFiles,
                                              int& lastest_version, double& groupFileSize) {
    MakeSceneDownloadGroup(sceneID, groupID, sceneABFiles);
    return CountNeeded(groupID, lastest_version, groupFileSize);
}

void ResourceHelper::MakeRuntimeGroup(int groupID, const std::optional<Texts>& sceneABFiles) {
    BuildGroup(groupID, sceneABFiles.value_or(Texts()));
}
void ResourceHelper::MakeSceneDownloadGroup(int sceneID, int groupID, const std::optional<Texts>& sceneABFiles) {
    std::string folder = fmt::format("scenemap/{}/", sceneID);
    BuildGroup(groupID, sceneABFiles.value_or(Texts{folder + std::to_string(sceneID) + ".ab", folder + "config.ab",
                                                    folder + "scene_data.ab"}));
}

void ResourceHelper::UpdateManager_InitGroupList(const std::vector<int>& groupList) {
    if (groupList.empty()) return LogWarning("group list == null");
    Updates().packInfo.InitGroupList(groupList);
}
double ResourceHelper::UpdateManager_GetGroupSize(int groupid) {
    return double(Updates().packInfo.GetGroupSize(groupid));
}
double ResourceHelper::UpdateManager_CheckDownloadInGroup(int groupid) {
    const int64_t size = Updates().packInfo.CheckDownloadInGroup(groupid);
    // Its files may have arrived without a completed download of the group, for example after StopDownloadGroup.
    const Texts files = size > 0 ? Updates().GetAssetbundlesByGroupID(groupid) : Texts();
    return !files.empty() && IsFileListDownloaded(files) ? 0 : double(size);
}
double ResourceHelper::UpdateManager_GetFileSize(const std::string& abName) {
    return double(Updates().GetFileSize(abName));
}
bool ResourceHelper::CheckVersionDownloadBaseLua(int) {
    return Updates().CheckVersionDownloadBaseLua();
}

// ---- downloading a group

double ResourceHelper::SetDownloadGroup(int groupid, bool, int8_t priority, const GroupProgress& progress,
                                        const GroupResult& result, int& fileCount) {
    auto onProgress = [progress](int count, int of, const std::string& file, int64_t size, float speed) {
        progress(count, of, file, double(size), speed);
    };
    return double(
        Updates().SetDownloadGroup(groupid, eABLoadPriority(priority), onProgress, ForScript(result), fileCount));
}
bool ResourceHelper::StartDownloadGroup(int) {
    return Updates().StartDownloadGroup();
}
double ResourceHelper::DownloadGroup(int groupid, bool checkFileExists, int, int8_t priority,
                                     const GroupProgress& progress, const GroupResult& result, int& fileCount) {
    double size = SetDownloadGroup(groupid, checkFileExists, priority, progress, result, fileCount);
    if (fileCount > 0) Updates().StartDownloadGroup();
    return size;
}
void ResourceHelper::StopDownloadGroup(bool) {
    Updates().Stop();
}

bool ResourceHelper::GetCurrentGroupDownloadProgress(int& downloadedFileCount, int& totalFileCount,
                                                     double& downloadedFileSize, double& totalFileSize) {
    DownloadEntry* group = Updates().currentDownloadingGroup();
    DownloadEntry::Progress progress = group ? group->GetProgress() : DownloadEntry::Progress();
    downloadedFileCount = progress.downloadedCount;
    totalFileCount = progress.totalCount;
    downloadedFileSize = double(progress.downloadedSize);
    totalFileSize = double(progress.totalSize);
    return group;
}

static int Fill(ResourceHelper::ProgressList& files, std::span<const DownloadProgressInfo> running) {
    if (!running.empty()) files.emplace(running.begin(), running.end());
    return int(running.size());
}
int ResourceHelper::GetDownloading(int groupID, ProgressList& files) {
    return Fill(files, Needed<WWWLoader>().GetDownloadProgress(groupID));
}
int ResourceHelper::GetDownloading(ProgressList& files) {
    return Fill(files, Needed<WWWLoader>().GetDownloadProgress());
}

// ---- packs of several download groups

double ResourceHelper::UpdateManager_GetPackSize(int packId) {
    return double(Updates().packInfo.GetPackSize(packId));
}
double ResourceHelper::UpdateManager_CheckDownloadInPack(int packId) {
    return double(Updates().packInfo.CheckDownloadInPack(packId));
}
std::optional<std::vector<int>> ResourceHelper::UpdateManager_GetPackFileCount(int packId) {
    auto count = Updates().packInfo.GetPackFileCount(packId);
    return count ? std::optional(std::vector<int>{count->first, count->second}) : std::nullopt;
}
std::vector<int> ResourceHelper::UpdateManager_GetNeedDownloadGroupInPack(int packId) {
    return Updates().packInfo.GetNeedDownloadGroupInPack(packId);
}
bool ResourceHelper::UpdateManager_CheckDownloadedAll() {
    return Updates().packInfo.CheckDownloadedAll();
}

// ---- single files and bundles

bool ResourceHelper::IsFileDownloaded(const std::string& assetbundlename) {
    return !Updates().IsNeedDownload(assetbundlename);
}
bool ResourceHelper::IsFileListDownloaded(const Texts& filenames) {
    return std::all_of(filenames.begin(), filenames.end(), IsFileDownloaded);
}
bool ResourceHelper::IsAssetBundleAndDependenciesDownloaded(const std::string& assetbundlename) {
    return IsFileDownloaded(assetbundlename) &&
           IsFileListDownloaded(AssetBundleCacheManager::Instance().GetDependencies(assetbundlename));
}

int ResourceHelper::DownloadAssetBundleAndDependencies(const std::string& assetbundlename, int8_t priority,
                                                       bool checkcrc, const FileResult& callback) {
    Texts files{assetbundlename};
    for (const std::string& needed : AssetBundleCacheManager::Instance().GetDependencies(assetbundlename))
        files.push_back(needed);
    int count = 0;
    for (const std::string& file : files) {
        AssetBundleInfoPtr info = Updates().GetAssetBundleInfo(file);
        if (!info || !Updates().IsNeedDownload(file)) continue;
        ++count;
        Needed<WWWLoader>().StartDownload(info, eABLoadPriority(priority), checkcrc,
                                          [callback](const AssetBundleInfo& arrived, const std::string& error) {
                                              callback(arrived.assetBundleName(), OrNil(error));
                                          });
    }
    return count;
}

void ResourceHelper::DownloadFiles(const Texts& files, int8_t priority, const std::string& downloadID, int& fileCount,
                                   double& fileSize) {
    UpdateCacheManager::Need need =
        Needed<UpdateCacheManager>().DownloadFiles(files, eABLoadPriority(priority), downloadID);
    fileCount = need.fileCount;
    fileSize = double(need.size);
}
bool ResourceHelper::DownloadGroup(int groupID, int8_t priority, const std::string& downloadID, int& fileCount,
                                   double& fileSize) {
    Texts files = Updates().GetAssetbundlesByGroupID(groupID);
    if (files.empty()) return false;
    DownloadFiles(files, priority, downloadID, fileCount, fileSize);
    return true;
}
void ResourceHelper::DownloadGroupCallback(const CacheResult& callback) {
    Needed<UpdateCacheManager>().SetDownloadFinishCallback(
        [callback](const std::string& id, const std::string& error, const std::string& path, int64_t size) {
            callback(id, OrNil(error), path, double(size));
        });
}

void ResourceHelper::DirectDownloadFile(const std::string& url, const std::string& customID,
                                        const std::string& savePath, int, int64_t crc, const FileResult& callback) {
    StartDownload(url, customID, savePath, 0, crc, callback);
}
void ResourceHelper::DirectDownloadBundle(const std::string& url, const std::string& filePath, int, int64_t crc,
                                          const FileResult& callback) {
    StartDownload(url, filePath, BundlePath(filePath), 0, crc, callback);
}

bool ResourceHelper::DirectDownloadCachedFile(const std::string& url, const std::string& customID,
                                              const std::string& savePath, int, int64_t crc, const std::string& cacheID,
                                              const FileResult& callback) {
    const std::string& wanted = cacheID.empty() ? url : cacheID;
    if (fs::exists(savePath) && FileMetaPropertyManager::Instance().GetString(savePath, "cacheID") == wanted)
        return true;
    StartDownload(url, customID, savePath, 0, crc, Noting(savePath, "cacheID", wanted, callback));
    return false;
}
bool ResourceHelper::DirectDownloadVersionedFile(const std::string& url, const std::string& customID,
                                                 const std::string& savePath, int, int64_t crc, int versionID,
                                                 const FileResult& callback) {
    if (fs::exists(savePath) && FileMetaPropertyManager::Instance().GetInt(savePath, "version") >= versionID)
        return true;
    StartDownload(url, customID, savePath, 0, crc, Noting(savePath, "version", versionID, callback));
    return false;
}

ResourceHelper::Text ResourceHelper::CheckFileAndReadFileMetaPropertyValue(const std::string& file,
                                                                           const std::string& key,
                                                                           const Text& defaultValue) {
    return FileMetaPropertyManager::Instance().GetString(file, key, defaultValue);
}
int ResourceHelper::CheckFileAndReadFileMetaPropertyValue(const std::string& file, const std::string& key,
                                                          int defaultValue) {
    return FileMetaPropertyManager::Instance().GetInt(file, key, defaultValue);
}
void ResourceHelper::WriteFileMetaProperty(const std::string& file, const std::string& key, const Variant& value) {
    FileMetaPropertyManager& properties = FileMetaPropertyManager::Instance();
    if (value.isNumber() && !std::isfinite(value.As<double>()))
        throw BadArgument(fmt::format("the property \"{}\" of {} can't be {}", key, file, value.ToText()));
    if (value.isNumber() && value.As<double>() == value.As<int>())
        properties.WriteFileMetaProperty(file, key, value.As<int>());
    else
        properties.WriteFileMetaProperty(file, key, value.ToText());
}

void ResourceHelper::DownloadLarge(const std::string& url, const std::string& savePath, const std::string& where,
                                   const OnDownloadCallback& callback, const Variant&, int fileLen,
                                   const std::string&) {
    std::string path = where == "bundle" ? BundlePath(savePath) : savePath;
    StartDownload(url, savePath, path, std::max(fileLen, 0), 0,
                  [=](const std::string&, const Error& error) { callback(error ? 1 : 0, fileLen, savePath, error); });
}
void ResourceHelper::DownloadSmall(const std::string& url, const std::string& bundleName, const std::string& customID,
                                   const OnDownloadCallback& callback, const Variant& progress, int fileLen,
                                   const std::string& fileCRC) {
    DownloadLarge(url, bundleName, customID, callback, progress, fileLen, fileCRC);
}

// ---- bundles that failed to load

int ResourceHelper::AssetBundleWWWLoader_GetErrorLoadCount() {
    return AssetBundleWWWLoader::Instance().GetErrorLoadCount();
}
int ResourceHelper::AssetBundleWWWLoader_IsErrorLoad(const std::string& assetBundleName) {
    return int(AssetBundleWWWLoader::Instance().IsErrorLoad(assetBundleName));
}
void ResourceHelper::AssetBundleWWWLoader_ListenManualErrorLoadHandlingEvent(
    const Delegate<void(const std::string&, int, int)>& callback) {
    AssetBundleWWWLoader::Instance().m_ManualErrorLoadHandlingEvent.Add(callback);
}
void ResourceHelper::AssetBundleWWWLoader_RetryErrorLoadList() {
    AssetBundleWWWLoader::Instance().RetryErrorLoadList();
}
void ResourceHelper::AssetBundleWWWLoader_DropErrorLoadList() {
    AssetBundleWWWLoader::Instance().DropErrorLoadList();
}

// ---- returning to the installed version

void ResourceHelper::UpdateManager_DeleteGroup(int groupid, int deleteFilePreframe, const Done& callback) {
    Updates().DeleteGroup(groupid, deleteFilePreframe, callback);
}
void ResourceHelper::UpdateManager_DeleteAll(int deleteFilePreframe, const Done& callback) {
    Updates().DeleteAll(deleteFilePreframe, callback);
}
void ResourceHelper::UpdateManager_ReInstall(int flag, const Done& callback) {
    AppDataModel::SetVersionJsonByKey(AppDataModel::INSTALL_FLAG_KEY, flag);
    Updates().ReInstall(flag, callback);
}
void ResourceHelper::ReLoadBinaryBundle() {
    DataLoader::Instance().LoadBaseBundle();
    DataLoader::Instance().LoadBinaryBundle();
}
void ResourceHelper::ReLoadConfigBundle() {
    DataLoader::Instance().LoadConfigBundle();
}
ResourceHelper::Texts ResourceHelper::WWWLoader_GetDownloading() {
    return Needed<WWWLoader>().GetDownloading();
}
ResourceHelper::Texts ResourceHelper::WWWLoader_GetWaiting() {
    return Needed<WWWLoader>().GetWaiting();
}

}  // namespace client
