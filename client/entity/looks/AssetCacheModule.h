// Keeps what a creature's model consists of ready for a while after it has changed: most people change back.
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

    // Seconds. What the model has now, in place of what was kept before.
    void CacheModelAssets(float modelAssetCacheTime);
    void CacheModelIAttachment(const IAttachment& row, float useTime);
    void ReleaseCachedAssetBundleRef();
    // What the player's own figure wears and casts waits longer in its pool for the next use than that of others.
    static void KeepLonger(PrefabPoolConfig& copies);

private:
    void Keep(AssetUsagePtr usage);
    Creature& m_Creature;
    std::set<AssetUsagePtr> m_AssetUsage;
};

}  // namespace client
