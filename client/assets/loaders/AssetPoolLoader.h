// Copies of templates from bundles, through the spawn pools:
//
//     AssetPoolLoader::SpawnGameObject(PreDefinedSpawnPools::Attachments, "model/sword.ab", "",
//                                      [hand = Ref(this)](const PooledAssetPtr& sword) { ... sword->Despawn(); });
//
// The first spawn brings the template and keeps its bundle open as long as the pool has use for it; later ones need no
// bundle. Every spawn ends in exactly one call, without an object when it failed; an empty bundle name asks for
// nothing. What nobody takes goes back at once.
#pragma once

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/pools/PooledAsset.h"

namespace client {

class AssetPoolLoader {
public:
    using Callback = std::function<void(const PooledAssetPtr& asset)>;

    // Waits for its turn in the frame's budget. An empty asset name means the bundle's main template. Throws
    // KeyNotFound for an unknown pool.
    static void SpawnGameObject(const std::string& poolname, const std::string& bundle, const std::string& asset,
                                Callback callback, AssetLoadOptions options = {});
    // One free copy more, ahead of its use.
    static void Preload(const std::string& poolname, const std::string& bundle, const std::string& asset = {});

    // The name under which a pool knows a template.
    static std::string PrefabName(const std::string& bundle, const std::string& asset) { return bundle + asset; }
    // Gives the pool a template, once.
    static void CreatePrefabPool(SpawnPool& pool, const std::string& prefabName, Transform& newPrefab,
                                 const AssetRefPtr& bundle);

    // Named settings of the pool for this template and its reduced variants, or no longer those; see
    // SpawnPool::SetupPrefabPool. False for a bundle that isn't known.
    static bool SetCache(const std::string& poolname, const std::string& optionName, const std::string& bundle,
                         const std::string& asset = {}, bool wanted = true);
    static void ClearCache(const std::string& poolname);
    static void ClearAllCache();

private:
    static void SpawnGameObject_Impl(const std::string& poolname, const std::string& bundle, const std::string& asset,
                                     const Callback& callback, AssetLoadOptions options);
    static inline std::set<std::string> s_SpawnPoolHasRuntimeCache;
};

// For owners that spawn again and again and want only what they asked for last.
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
    // What is still on its way goes back into the pool.
    void Reset() { m_Latest.reset(); }
    // Told with true when the spawn has to wait for a download, with false when it has arrived.
    std::function<void(bool)> needDownloadCallback;

private:
    std::string m_Poolname;
    eABLoadPriority m_Priority;
    std::shared_ptr<char> m_Latest;  // the pending request's; ends with the next one and with the spawner
};

class ModelGameObjectSpawner : public GameObjectSpawner {
public:
    explicit ModelGameObjectSpawner(std::string poolname)
        : GameObjectSpawner(std::move(poolname), eABLoadPriority::eAboveNormal) {}
};

}  // namespace client
