// Which copy of a file counts: the one that came with the program, the downloaded one, or a newer one on the server.
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "engine/content/Bundle.h"
#include "engine/core/Log.h"

namespace client {

eFileLocation UpdateManager::GetLocalFile(std::string_view path, FileAssetInfo& info) const {
    AssetBundleInfoPtr builtIn = internal_.Find(path);
    const FileAssetInfo* local = damaged_.contains(path) ? nullptr : m_LocalVersion.Find(path);
    if (local && (!builtIn || local->version >= builtIn->version)) {
        info = *local;
        return eFileLocation::eWritablePath;
    }
    info = builtIn ? FileAssetInfo{builtIn->version, builtIn->group} : FileAssetInfo::empty;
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
    if (location != eFileLocation::eRemoteServer && local.version >= info->version) return false;
    location = eFileLocation::eRemoteServer;
    return true;
}

// Say without a network: the game goes on with the one that is there.
Bundle* UpdateManager::OpenOlder(const AssetBundleInfo& newer, const std::string& error) {
    for (;;) {
        FileAssetInfo older;
        const eFileLocation location = GetLocalFile(newer.filePath, older);
        if (location == eFileLocation::eRemoteServer)
            return IsDamaged(newer.filePath) ? Bundle::Open(newer.writableFilePath()) : nullptr;
        LogWarning("{} stays at version {}: {}", newer.filePath, older.version, error);
        Bundle* bundle = location == eFileLocation::eStreamingAsset
                             ? GamePath::fileProcessor->LoadEncodeABFromStreamingAssets(newer.filePath)
                             : Bundle::Open(newer.writableFilePath());
        if (bundle || !ForgetDamaged(newer.filePath)) return bundle;
    }
}

bool UpdateManager::IsNeedDownload(std::string_view path) const {
    eFileLocation location;
    AssetBundleInfoPtr info;
    return CheckDownload(path, location, info);
}

}  // namespace client
