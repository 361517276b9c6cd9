// Provides copies of templates from bundles, through the spawn pools:
//
//     AssetPoolLoader::SpawnGameObject(PreDefinedSpawnPools::Attachments, "model/sword.ab", "",
//                                      [hand = Ref(this)](const PooledAssetPtr& sword) { ... sword->Despawn(); });
//
// The first request for a template loads it and keeps its bundle loaded as long as the pool needs it; later requests
// don't need the bundle. Each request leads to exactly one callback, with null if it failed. An empty bundle name does
// nothing. Without a callback the object returns to its pool immediately.
#pragma once

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/pools/PooledAsset.h"

namespace client {

class AssetPoolLoader {
public:
    using Callback = std::function<void(const PooledAssetPtr& asset)>;

    // Requests a copy of a template. Requests are queued, to limit the work per frame. An empty asset name means the
    // bundle's main template. Throws KeyNotFound if the pool is unknown.
    static void SpawnGameObject(const std::string& poolname, const std::string& bundle, const std::string& asset,
                                Callback callback, AssetLoadOptions options = {});
    // Adds one unused copy to the pool.
    static void Preload(const std::string& poolname, const std::string& bundle, const std::string& asset = {});

    // Returns the name by which a pool knows a template.
    static std::string PrefabName(const std::string& bundle, const std::string& asset) { return bundle + asset; }
    // Adds a template to the pool, unless the pool already knows it.
    static void CreatePrefabPool(SpawnPool& pool, const std::string& prefabName, Transform& newPrefab,
                                 const AssetRefPtr& bundle);

    // Applies named culling settings of the pool to this template and its variants for lower levels of detail, or
    // withdraws them (`wanted` = false); see SpawnPool::SetupPrefabPool. Returns false if the bundle is unknown.
    static bool SetCache(const std::string& poolname, const std::string& optionName, const std::string& bundle,
                         const std::string& asset = {}, bool wanted = true);
    static void ClearCache(const std::string& poolname);
    static void ClearAllCache();

private:
    static void SpawnGameObject_Impl(const std::string& poolname, const std::string& bundle, const std::string& asset,
                                     const Callback& callback, AssetLoadOptions options);
    static inline std::set<std::string> s_SpawnPoolHasRuntimeCache;
};

// Requests pooled objects for an owner that only wants the result of its latest request.
//
//     GameObjectSpawner body{PreDefinedSpawnPools::Attachments};
//     body.SpawnGameObject("model/wolf.ab", "", [this](const PooledAssetPtr& made) { OnBody(made); });
class GameObjectSpawner {
public:
    explicit GameObjectSpawner(std::string poolname, eABLoadPriority priority = eABLoadPriority::eNormal)
        : m_Poolname(std::move(poolname)), m_Priority(priority) {}
    GameObjectSpawner(const GameObjectSpawner&) = delete;

    void SpawnGameObject(const std::string& bundle, const std::string& asset, AssetPoolLoader::Callback callback,
                         bool syncLoad = false);
    // Gives up the pending request: its object returns to the pool as soon as it arrives.
    void Reset() { m_Latest.reset(); }
    // Called with true if a request has to wait for a download, and with false when its object has arrived.
    std::function<void(bool)> needDownloadCallback;

private:
    std::string m_Poolname;
    eABLoadPriority m_Priority;
    // Identifies the latest request. When it is replaced or destroyed, objects of earlier requests return to the pool
    // as soon as they arrive.
    std::shared_ptr<char> m_Latest;
};

class ModelGameObjectSpawner : public GameObjectSpawner {
public:
    explicit ModelGameObjectSpawner(std::string poolname)
        : GameObjectSpawner(std::move(poolname), eABLoadPriority::eAboveNormal) {}
};

}  // namespace client
