// Which effects are loaded before they are needed, and which stay in memory after they have played.
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/effects/play/GameEffectMgr.h"

namespace client {

std::string GameEffectMgr::Preload(int effectID, const std::string& spawnPoolName) {
    const EffectInfo* info = GetEffectInfo(effectID);
    if (!info || info->assetbundleName.empty() || MustBeDownloaded(*info)) return {};
    AssetPoolLoader::Preload(spawnPoolName.empty() ? poolname : spawnPoolName, info->assetbundleName);
    return info->assetbundleName;
}

void GameEffectMgr::RegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName) {
    const EffectInfo* info = GetEffectInfo(effectID);
    if (!info || !m_CacheEffectIDs.insert(effectID).second) return;
    AssetPoolLoader::SetCache(spawnPoolName.empty() ? poolname : spawnPoolName, option, info->assetbundleName);
}

void GameEffectMgr::UnRegisterAssetCache(int effectID, const std::string& spawnPoolName) {
    const EffectInfo* info = GetEffectInfo(effectID);
    if (!info || !m_CacheEffectIDs.erase(effectID)) return;
    AssetPoolLoader::SetCache(spawnPoolName.empty() ? poolname : spawnPoolName, "", info->assetbundleName);
}

}  // namespace client
