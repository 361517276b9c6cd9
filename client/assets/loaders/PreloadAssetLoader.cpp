#include "client/assets/loaders/PreloadAssetLoader.h"

#include "client/assets/IEffectAssets.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/assets/pools/PoolManager.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/tables/ModelTables.h"
#include "engine/core/Lists.h"

namespace client {

PreloadAssetLoaderBase::PreloadAssetLoaderBase(const char* spawnPoolName) : spawnPoolName(spawnPoolName) {}

PreloadModelAssetLoader::PreloadModelAssetLoader() : PreloadAssetLoaderBase(PreDefinedSpawnPools::Attachments) {
    IGameStateHub::Instance().RegisterControl(*this);
}
PreloadEffectAssetLoader::PreloadEffectAssetLoader() : PreloadAssetLoaderBase(PreDefinedSpawnPools::Effects) {
    IGameStateHub::Instance().RegisterControl(*this);
}

void PreloadAssetLoaderBase::Preload(const std::vector<int>& ids) {
    const std::vector<int> missing = FilterWantLoadIds(ids);
    idWithPrefabPoolDic.clear();
    for (int id : missing)
        if (std::optional<std::vector<std::string>> names = Warm(id)) idWithPrefabPoolDic[id] = std::move(*names);
}

std::vector<int> PreloadAssetLoaderBase::FilterWantLoadIds(std::vector<int> wanted) const {
    SpawnPool* pool = PoolManager::FindSpawnPool(spawnPoolName);
    if (!pool) return wanted;
    std::set<std::string> kept, unwanted;
    for (auto& [id, names] : idWithPrefabPoolDic) {
        const bool keep = Contains(wanted, id);
        for (const std::string& name : names) {
            if (!pool->GetPrefabPool(name)) continue;
            (keep ? kept : unwanted).insert(name);
            if (keep) RemoveFirst(wanted, id);
        }
    }
    for (const std::string& name : unwanted) {
        PrefabPool* each = kept.contains(name) ? nullptr : pool->GetPrefabPool(name);
        if (!each) continue;
        each->culling.cullSelfWhenEmpty = true;
        each->culling.cullAbove = 0;
        pool->ClearDespawned(*each);
    }
    return wanted;
}

std::optional<std::vector<std::string>> PreloadModelAssetLoader::Warm(int id) {
    const IAttachment* body = BodyConfigs::GetBodyConfig(id);
    if (!body) return std::nullopt;
    std::vector<std::string> names;
    for (const std::string& bundle : {body->GetABName(), body->GetSkinName()}) {
        if (bundle.empty() || (WWWLoader::Instance() && WWWLoader::Instance()->TryStartDownload(bundle))) continue;
        names.push_back(bundle);
        AssetPoolLoader::Preload(spawnPoolName, bundle);
    }
    return names;
}

std::optional<std::vector<std::string>> PreloadEffectAssetLoader::Warm(int id) {
    std::string bundle = IEffectAssets::current->Preload(id);
    if (bundle.empty()) return std::nullopt;
    return std::vector{std::move(bundle)};
}

int AssetPreloadController::AddPreloadGroup(const std::vector<int>& models, const std::vector<int>& effects) {
    AssetPreloadGroup group;
    for (int id : models) {
        if (const IAttachment* body = BodyConfigs::GetBodyConfig(id))
            group.push_back(BodyConfigs::PreLoad(*body));
        else
            LogError("PreloadModel No Config Defined body {}", id);
    }
    for (int id : effects) IEffectAssets::current->Preload(id);
    mPreloadGroups.emplace(s_groupKey, std::move(group));
    return s_groupKey++;
}

void AssetPreloadController::Remove(int groupID) {
    if (mPreloadGroups.erase(groupID) == 0) LogError("Not exit AssetPreloadGroup:{}", groupID);
}

}  // namespace client
