// Which copy of a file plays: the one that came with the program, the downloaded one, or a newer one on the server. Nobody
// else looks at downloaded files; whoever opens one asks here first.
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "engine/content/Bundle.h"
#include "engine/core/Log.h"
#include "engine/files/Checksum.h"
#include "engine/jobs/ThreadPool.h"

namespace client {

eFileLocation UpdateManager::GetLocalFile(std::string_view path, FileAssetInfo& info) const {
    AssetBundleInfoPtr builtIn = internal_.Find(path);
    const FileAssetInfo* local = IsDamaged(path) ? nullptr : m_LocalVersion.Find(path);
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

bool UpdateManager::IsNeedDownload(std::string_view path) const {
    eFileLocation location;
    AssetBundleInfoPtr info;
    return CheckDownload(path, location, info);
}

// Say without a network: the game goes on with the one that is there, be it what is left of a damaged one.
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

// ---- is it as the server has it

bool UpdateManager::IsDamaged(std::string_view path) const {
    const auto known = isWhole_.find(path);
    return known != isWhole_.end() && !known->second;
}

// Only the version in the list can be tested.
AssetBundleInfoPtr UpdateManager::FindUnverified(const std::string& path) const {
    FileAssetInfo local;
    const AssetBundleInfoPtr listed = external_.Find(path);
    const bool canBeTested = KilnWebRequestFileDownloader::supportCRC && !isWhole_.contains(path) && listed &&
                             listed->crc != 0 && GetLocalFile(path, local) == eFileLocation::eWritablePath &&
                             local.version == listed->version;
    return canBeTested ? listed : nullptr;
}

// Empty when it is whole.
static std::string DamageOf(const std::string& file, int64_t crc) {
    try {
        const int64_t sum = Crc32OfFile(file);
        return sum == crc ? "" : fmt::format("its sum is {}, not {}", sum, crc);
    } catch (const std::exception& e) {
        return e.what();
    }
}

void UpdateManager::VerifyNow(const std::string& path) {
    if (const AssetBundleInfoPtr info = FindUnverified(path))
        NoteSum(path, DamageOf(info->writableFilePath(), info->crc));
}

Sequence UpdateManager::Verify(std::string path) {
    constexpr int64_t small = 256 << 10;  // bytes that are summed sooner than a worker answers
    const AssetBundleInfoPtr info = FindUnverified(path);
    if (!info || info->fileSize <= small) {
        VerifyNow(path);
        co_return;
    }
    const auto damage = std::make_shared<std::string>();
    co_await ThreadPool::Shared().Start(
        [damage, file = info->writableFilePath(), crc = info->crc](const Job&) { *damage = DamageOf(file, crc); });
    // Unless it was deleted meanwhile, or another one has taken its place.
    if (const AssetBundleInfoPtr now = FindUnverified(path); now && now->crc == info->crc) NoteSum(path, *damage);
}

void UpdateManager::NoteSum(const std::string& path, const std::string& damage) {
    if (damage.empty())
        isWhole_[path] = true;
    else
        CountAsMissing(path, damage);
}

// For the rest of this run. Its record stays, so that who starts without a network plays with what is left of it.
bool UpdateManager::CountAsMissing(const std::string& path, const std::string& reason) {
    FileAssetInfo local;
    if (GetLocalFile(path, local) != eFileLocation::eWritablePath) return false;
    LogWarning("the downloaded {} is damaged or gone: {}", path, reason);
    isWhole_[path] = false;
    return true;
}

}  // namespace client
