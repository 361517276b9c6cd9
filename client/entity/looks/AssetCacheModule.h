// Keeps the assets of a creature's model loaded for a while after the model has changed, because players often change
// back.
#pragma once

#include "client/assets/bundles/TimebasedAssetUsageManager.h"
#include "client/entity/modules/IEntityModule.h"

namespace client {

class IAttachment;
struct PrefabPoolConfig;

class AssetCacheModule : public IEntityModule, public IOnDestroyEvent {
public:
    explicit AssetCacheModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::AssetCacheModule; }
    void OnRecycle() override { ReleaseCachedAssetBundleRef(); }
    void OnDestroy() override { ReleaseCachedAssetBundleRef(); }

    // Keeps the assets of the current model for the given time in seconds, and releases the assets that were kept
    // before.
    void CacheModelAssets(float modelAssetCacheTime);
    void CacheModelIAttachment(const IAttachment& row, float useTime);
    void ReleaseCachedAssetBundleRef();
    // Makes pooled copies stay in the pool longer. Used for the local player's own equipment and effects.
    static void KeepLonger(PrefabPoolConfig& copies);

private:
    void Keep(AssetUsagePtr usage);
    Creature& m_Creature;
    std::set<AssetUsagePtr> m_AssetUsage;
};

}  // namespace client
