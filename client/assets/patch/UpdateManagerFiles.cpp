// Records and deletes downloaded files, also when an update of the program makes them obsolete. The table is saved
// before the files are deleted, so that it never contains a missing file, even after an interruption.
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/files/FileHelper.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

// Saves the table of downloaded files. An error, such as a full disk, must neither prevent the start nor the deletion
// of files. If the table on disk is outdated, the client notices a missing file when opening it, and downloads an
// unrecorded file again.
void UpdateManager::SaveLocalVersionFile() const {
    Attempt(UpdateDefines::local_filename,
            [this] { client::SaveLocalVersionFile(AbsoluteLocalABInfoFile(), m_LocalVersion); });
}

void UpdateManager::UpdateLocalFileVersion(const AssetBundleInfo& info) {
    if (GetLocalFileVersion(info.filePath) == info.version)
        LogError("FileVersion = {} is already exist in LocalVersion ver = {}", info.filePath, info.version);
    m_LocalVersion[info.filePath] = {info.version, info.group};
    LogUpdate("update local file version {} = {} loc = {} group = {}", info.filePath, info.version,
              NameOf(eFileLocation::eWritablePath), info.group);
    SaveLocalVersionFile();
}

void UpdateManager::RemoveLocalVersionFileRecord(const std::string& path) {
    if (AssetBundleInfoPtr info = GetAssetBundleInfo(path))
        LogUpdate("remove local file version {} = {} loc = {}", path, info->version,
                  NameOf(eFileLocation::eStreamingAsset));
    else
        LogUpdate("remove local file version {} missing", path);
    m_LocalVersion.Remove(path);
    SaveLocalVersionFile();
}

void UpdateManager::RevertLocalVersionFile(int group) {
    for (auto& [path, info] : m_LocalVersion)
        if (info.group == group) m_LocalVersion.Remove(path);
    SaveLocalVersionFile();
}

void UpdateManager::CreateLocalVersionFile() {
    m_LocalVersion = {};
    SaveLocalVersionFile();
}

void UpdateManager::ReInstall(int flag, std::function<void()> callback) {
    StartSequence(PartialReInstall(flag, std::move(callback)));
}

// Deletes the downloaded base files, unless they form a complete release, which is kept until another release is
// complete. While the game uses the folder, even an incomplete release is kept.
Sequence UpdateManager::PartialReInstall(int flag, std::function<void()> callback) {
    int version = AppDataModel::GetAppResourceVersion();
    LogUpdate("DOReInstall flag = {} version = {}", flag, version);
    if (internal_.entries().empty()) {  // during an installation, the file lists haven't been read yet
        co_await ReadResourceInfoListInternal(false);
        LoadLocalVersionFile(AbsoluteLocalABInfoFile(), m_LocalVersion);
        co_await ReadReleases();
    }
    if (!folder_.isTaken() && !HasWholeRelease()) {
        co_await ReadResourceInfoListInternal(true);
        RevertLocalVersionFile(UpdateDefines::BASE_GROUP);
        DeleteAllDataInWritableAssetBundlePath();
    }
    AppDataModel::SetResourceVersion(version);
    if (callback) callback();
}

// Returns to the files that came with the program. Called if the program can't use the downloaded ones.
Sequence UpdateManager::FullReInstall() {
    int version = AppDataModel::GetAppResourceVersion();
    LogUpdate("FullReInstall version = {}", version);
    ForgetReleases();
    co_await ReadResourceInfoListInternal(true);
    CreateLocalVersionFile();
    AppDataModel::SetResourceVersion(version);
    DeleteAllDataInWritableAssetBundlePath();
}

void UpdateManager::DeleteAllDataInWritableAssetBundlePath() {
    for (const char* name : {UpdateDefines::baseBundleName, "binary.ab", "data.ab", "config.ab"})
        fs::remove_all(WritableBundlePath(name));
}

// Resets the recorded version of a downloaded group. That of the base group is kept, since it is the version of the
// program itself.
static void ForgetVersion(int group) {
    if (group != UpdateDefines::BASE_GROUP && AppDataModel::GetGroupVersion(group) != 0)
        AppDataModel::SetGroupVersion(group, 0);
}

// Resets the recorded versions of all groups that lack one of the deleted files, so that they no longer count as
// downloaded. This includes groups that scripts have assembled.
void UpdateManager::ForgetGroupsWith(const std::vector<std::string>& deleted) {
    const std::set<std::string_view> missing(deleted.begin(), deleted.end());
    for (auto& [group, files] : InitialGroupLookup())
        if (std::ranges::any_of(files, [&](auto& info) { return missing.contains(info->filePath); }))
            ForgetVersion(group);
}

void UpdateManager::DeleteGroup(int group, int count, std::function<void()> callback) {
    StartSequence(DODeleteGroup(group, count, std::move(callback)));
}

Sequence UpdateManager::DODeleteGroup(int group, int count, std::function<void()> callback) {
    std::vector<std::string> paths;
    const std::vector<std::string> listed = GetAssetbundlesByGroupID(group);
    const std::set<std::string> own(listed.begin(), listed.end());
    if (!external_.entries().empty())
        for (auto& [path, local] : m_LocalVersion) {
            const AssetBundleInfoPtr info = GetAssetBundleInfo(path);
            if (info && !own.contains(path)) continue;
            // Groups of scripts may contain files of the base group, but the game can't run without those.
            if (info && info->group == UpdateDefines::BASE_GROUP && group != UpdateDefines::BASE_GROUP) continue;
            LogUpdate("delete local file version {} of group {} ", path, group);
            paths.push_back(path);
        }
    for (const std::string& path : paths) m_LocalVersion.Remove(path);
    // Without a file list, removes the files that the table assigns to the group. With a list, they have been removed
    // above.
    external_.entries().empty() ? RevertLocalVersionFile(group) : SaveLocalVersionFile();
    ForgetVersion(group);
    ForgetGroupsWith(paths);
    co_await DeleteFiles(std::move(paths), count);
    if (callback) callback();
}

void UpdateManager::DeleteAll(int count, std::function<void()> callback) {
    StartSequence(DODeleteAll(count, std::move(callback)));
}

Sequence UpdateManager::DODeleteAll(int count, std::function<void()> callback) {
    std::vector<std::string> paths;
    for (auto& [path, local] : m_LocalVersion) paths.push_back(path);
    if (!paths.empty()) {
        CreateLocalVersionFile();
        ForgetGroupsWith(paths);
        LogUpdate("delete all local file version");
        co_await DeleteFiles(std::move(paths), count);
    }
    if (callback) callback();
}

Sequence UpdateManager::DeleteFiles(std::vector<std::string> paths, int count) {
    int deleted = 0;
    for (const std::string& path : paths) {
        if (m_LocalVersion.Contains(path)) continue;  // downloaded again meanwhile
        // A worker thread may have just stored the new file, which is recorded one frame later.
        if (WWWLoader::hasInstance() && Contains(WWWLoader::Instance()->GetDownloading(), path)) continue;
        std::error_code failure;
        fs::remove(WritableBundlePath(path), failure);
        if (failure) LogError("unable to delete {}: {}", path, failure.message());
        if (++deleted <= count) continue;
        deleted = 0;
        co_await EndOfFrame();
    }
}

}  // namespace client
