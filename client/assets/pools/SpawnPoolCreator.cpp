#include "client/assets/pools/SpawnPoolCreator.h"

#include "client/assets/pools/PooledAsset.h"
#include "client/assets/pools/PrefabPool.h"

namespace client {

std::unique_ptr<PrefabPool> SpawnPoolCreator::CreatePrefabPool(Transform& newPrefab) {
    return std::make_unique<PrefabPool>(newPrefab);
}
std::unique_ptr<PrefabPool> SpawnPoolCreator::CreateNOOPPrefabPool(Transform& newPrefab) {
    return std::make_unique<NOOPPrefabPool>(newPrefab);
}
std::shared_ptr<PooledAsset> SpawnPoolCreator::CreatePooledAsset(SpawnPool& pool, SceneObject& instance) {
    return PooledAsset::Create<PooledAsset>(pool, instance);
}

PrefabPoolCreator SpawnPoolCreatorMMORPG::GetPrefabPoolCreator(PrefabPoolType poolType) const {
    switch (poolType) {
        case PrefabPoolType::SetActive:
            return CreatePrefabPool;
        case PrefabPoolType::NoneOperation:
        case PrefabPoolType::InActiveRoot:
            return CreateNOOPPrefabPool;
        default:
            return nullptr;
    }
}

PooledAssetCreator SpawnPoolCreatorMMORPG::GetPooledAssetCreator(PooledAssetType assetType) const {
    switch (assetType) {
        case PooledAssetType::GameObject:
            return CreatePooledAsset;
        case PooledAssetType::Effect:
            return PooledAsset::Create<EffectPooledAsset>;
        case PooledAssetType::Attachment:
            return PooledAsset::Create<AttachmentPooledAsset>;
        default:
            return nullptr;
    }
}

}  // namespace client
