// Decides which copy of a file is used: the one that came with the program, the downloaded one, or a newer one on the
// server. All code that opens downloaded files must ask here first.
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "engine/content/Bundle.h"
#include "engine/core/Log.h"

namespace client {

// Returns the location of the best copy on the device, or eRemoteServer if there is none. Prefers the copy with the
// version in the current list, otherwise the newer copy.
eFileLocation UpdateManager::GetLocalFile(std::string_view path, FileAssetInfo& info) const {
    const AssetBundleInfoPtr listed = external_.Find(path), builtIn = internal_.Find(path);
    const FileAssetInfo* local = m_LocalVersion.Find(path);
    if (local && local->version == FileAssetInfo::damaged) local = nullptr;
    const auto isListed = [&](int version) { return listed && listed->version == version; };
    const bool isShipped = listed && IsShipped(*listed);
    if (local && (!builtIn || isListed(local->version) || (!isShipped && local->version >= builtIn->version))) {
        info = *local;
        return eFileLocation::eWritablePath;
    }
    info = builtIn ? FileAssetInfo{builtIn->version, builtIn->group} : FileAssetInfo::empty;
    // The built-in copy has the listed version number, but other contents than the listed file.
    if (!isShipped && isListed(info.version)) info.version = FileAssetInfo::damaged;
    return builtIn ? eFileLocation::eStreamingAsset : eFileLocation::eRemoteServer;
}

bool UpdateManager::CheckDownload(std::string_view path, eFileLocation& location, AssetBundleInfoPtr& info) const {
    info = external_.Find(path);
    if (!info) {
        location = eFileLocation::eNone;
        LogError("AssetBundleCacheManager:SearchAssetbundleURL no file found in serverlist:{} ", path);
        return false;
    }
    FileAssetInfo local;
    location = GetLocalFile(path, local);
    if (location != eFileLocation::eRemoteServer && local.version == info->version) return false;
    location = eFileLocation::eRemoteServer;
    return true;
}

bool UpdateManager::IsNeedDownload(std::string_view path) const {
    eFileLocation location;
    AssetBundleInfoPtr info;
    return CheckDownload(path, location, info);
}

// Lets the game continue with the copy on the device if the current version can't be downloaded, for example without a
// network. Even a damaged copy is used if it can still be opened.
Bundle* UpdateManager::OpenWhatIsHere(const AssetBundleInfo& current, const std::string& error) {
    const std::string& path = current.filePath;
    for (;;) {
        FileAssetInfo here;
        const eFileLocation location = GetLocalFile(path, here);
        if (location == eFileLocation::eRemoteServer)
            return m_LocalVersion.Contains(path) ? Bundle::Open(current.writableFilePath()) : nullptr;
        LogWarning("{} stays at version {}: {}", path, here.version, error);
        Bundle* bundle = location == eFileLocation::eStreamingAsset
                             ? GamePath::fileProcessor->LoadEncodeABFromStreamingAssets(path)
                             : Bundle::Open(current.writableFilePath());
        if (bundle || !CountAsMissing(path, "it doesn't open")) return bundle;
    }
}

// ---- verifying downloaded files

// Returns the list's entry if the downloaded copy is in use and has the listed version, otherwise null: only that
// version has a known checksum.
AssetBundleInfoPtr UpdateManager::FindListedCopy(const std::string& path) const {
    FileAssetInfo local;
    const AssetBundleInfoPtr listed = external_.Find(path);
    const bool isListed = listed && GetLocalFile(path, local) == eFileLocation::eWritablePath &&
                          local.version == listed->version && FileSums::CanTest(*listed);
    return isListed ? listed : nullptr;
}

void UpdateManager::VerifyNow(const std::string& path) {
    const AssetBundleInfoPtr info = FindListedCopy(path);
    if (info && !sums_.Match(info->writableFilePath(), *info, true)) CountAsMissing(path, "its checksum doesn't match");
}

Sequence UpdateManager::Verify(std::string path) {
    constexpr int64_t small = 256 << 10;  // bytes; smaller files are read faster than a worker thread could respond
    const AssetBundleInfoPtr info = FindListedCopy(path);
    if (info && info->fileSize > small && !sums_.Knows(info->writableFilePath()))
        co_await FileSums::Learn(&sums_, {info}, true);
    VerifyNow(path);
}

// Marks a downloaded file as damaged. It stays in the table, so that an offline start can still use what is left of it.
bool UpdateManager::CountAsMissing(const std::string& path, const std::string& reason) {
    FileAssetInfo local;
    if (GetLocalFile(path, local) != eFileLocation::eWritablePath) return false;
    LogWarning("the downloaded {} is damaged or gone: {}", path, reason);
    m_LocalVersion[path].version = FileAssetInfo::damaged;
    return true;
}

}  // namespace client
