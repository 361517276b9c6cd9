// The asset bundles of effects: which one is used at which level of detail, which are preloaded, and which stay in
// memory.
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/frame/log/WarnOnce.h"

namespace client {

const EffectInfo* GameEffectMgr::AllocEffectObject(int effectID, bool isPoolable, int LODLevel, EffectObject*& obj) {
    obj = nullptr;
    const EffectInfo* info = GetEffectInfo(effectID);
    if (!info && effectID > 0) WarnOnce("there is no effect {} in the table effectconfig", effectID);
    if (!info || info->assetbundleName.empty() || MustBeDownloaded(*info)) return nullptr;
    const bool shows =
        LODLevel < 0 || info->LODFlag == LODFlagMask::All || (LODLevel < 8 && int(info->LODFlag) & 1 << LODLevel);
    if (!shows) return nullptr;
    const std::string& bundle = info->GetAssetBundleNameLOD(LODLevel);
    if (bundle.empty()) return nullptr;
    obj = &NewObject(isPoolable);
    obj->assetbundleName = bundle;
    return info;
}

// Returns true, and starts the download, if the effect's bundle isn't on the device yet; the caller must then play the
// effect again later. Returns false for effects with `playWhenDownloaded`, which start by themselves as soon as their
// bundle has arrived.
bool GameEffectMgr::MustBeDownloaded(const EffectInfo& info) {
    if (info.playWhenDownloaded) return false;
    WWWLoader* loader = WWWLoader::Instance();
    return loader && loader->TryStartDownload(info.assetbundleName);
}

// ---- preloading and caching

std::string GameEffectMgr::Preload(int effectID, const std::string& spawnPoolName) {
    const EffectInfo* info = GetEffectInfo(effectID);
    if (!info || info->assetbundleName.empty() || MustBeDownloaded(*info)) return {};
    AssetPoolLoader::Preload(spawnPoolName.empty() ? poolname : spawnPoolName, info->assetbundleName);
    return info->assetbundleName;
}

void GameEffectMgr::RegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName) {
    const EffectInfo* info = GetEffectInfo(effectID);
    if (!info || !m_CacheEffectIDs.emplace(effectID, option).second) return;
    AssetPoolLoader::SetCache(spawnPoolName.empty() ? poolname : spawnPoolName, option, info->assetbundleName);
}

void GameEffectMgr::UnRegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName) {
    const EffectInfo* info = GetEffectInfo(effectID);
    if (m_CacheEffectIDs.erase({effectID, option}) == 0 || !info) return;
    const bool isWanted = std::ranges::any_of(m_CacheEffectIDs, [&](const auto& cached) {
        const EffectInfo* other = cached.second == option ? GetEffectInfo(cached.first) : nullptr;
        return other && other->assetbundleName == info->assetbundleName;
    });
    if (!isWanted)
        AssetPoolLoader::SetCache(spawnPoolName.empty() ? poolname : spawnPoolName, option, info->assetbundleName, "",
                                  false);
}

}  // namespace client
