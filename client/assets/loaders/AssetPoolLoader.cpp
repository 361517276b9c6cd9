/*
 * Answers requests for pooled copies of templates. A request waits in a queue unless the limit
 * turns that off; then a template that the pool knows is copied at once, and an unknown one is
 * first loaded and given its own prefab pool. Both ways end in the same answering function, which
 * reports a failed spawn as null. Culling settings are registered by template name, so they can be
 * set before the template is loaded. The spawner class at the end adds a token to each request, by
 * which outdated results are recognised and returned to the pool.
 */
#include "client/assets/loaders/AssetPoolLoader.h"

#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/bundles/IPerformanceSetting.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/pools/PoolManager.h"
#include "engine/core/Attempt.h"

namespace client {
namespace {

PooledAssetPtr Spawn(SpawnPool& pool, Transform& prefab) {
    Transform* instance = pool.Spawn(prefab, prefab.localPosition(), prefab.localRotation());
    if (!instance) return nullptr;
    // The pool receives only position and rotation, so the scale is restored here on each spawn,
    // also for a copy that was used before.
    instance->SetLocalScale(prefab.localScale());
    return pool.pooledAssetCreator ? pool.pooledAssetCreator(pool, instance->sceneObject()) : nullptr;
}

// A queued request. Fights create many of them, so the requests and the memory of their strings are reused.
struct PoolRequest {
    std::string poolname, bundle, asset;
    AssetPoolLoader::Callback callback;
    AssetLoadOptions options;

    static PoolRequest& Take() {
        // A deque, because its elements stay in place when it grows, and queued requests are held
        // by reference. Neither container is ever destroyed, so requests that are still around at
        // program exit don't touch a dead one.
        static auto& all = *new std::deque<PoolRequest>;
        if (free().empty()) return all.emplace_back();
        PoolRequest& taken = *free().back();
        free().pop_back();
        return taken;
    }
    struct Return {
        PoolRequest& request;
        ~Return() {
            // Frees what the callback captured now instead of at the next reuse. The strings keep
            // their memory. Only then does the request become available to others.
            request.callback = nullptr;
            free().push_back(&request);
        }
    };

private:
    static std::vector<PoolRequest*>& free() {
        static auto& all = *new std::vector<PoolRequest*>;
        return all;
    }
};

void Answer(const AssetPoolLoader::Callback& callback, SpawnPool& pool, const std::string& prefabName) {
    PooledAssetPtr asset;
    // An exception while spawning must not cost the requester its callback, so it is logged and
    // the answer is null. The callback itself runs outside the try block.
    try {
        if (Transform* prefab = pool.GetPrefab(prefabName)) asset = Spawn(pool, *prefab);
    } catch (const std::exception& e) {
        LogException(e, prefabName);
    }
    if (!asset) LogError("unable to spawn {}", prefabName);
    if (callback)
        callback(asset);
    else if (asset)
        asset->Despawn();
}

}  // namespace

void AssetPoolLoader::SpawnGameObject(const std::string& poolname, const std::string& bundle, const std::string& asset,
                                      Callback callback, AssetLoadOptions options) {
    // The result isn't needed: the call is here to throw for an unknown pool while the caller can
    // still catch it, not later from the queue.
    PoolManager::GetSpawnPool(poolname);
    // With a limit of 0 or less the request runs right away, so the callback may come before this
    // function returns.
    if (AssetBundleSystemLocator::performanceSetting->poolInstantiateMaxCount() < 1)
        return SpawnGameObject_Impl(poolname, bundle, asset, callback, options);
    PoolRequest& request = PoolRequest::Take();
    request.poolname = poolname;
    request.bundle = bundle;
    request.asset = asset;
    request.callback = std::move(callback);
    request.options = options;
    AssetLoader::assetPoolLoadRequestProcessor().Add([&request] {
        // Gives the request back when the lambda ends, even by an exception. Until then its fields
        // are in use by reference, and a nested request from the callback takes another one.
        const PoolRequest::Return back{request};
        SpawnGameObject_Impl(request.poolname, request.bundle, request.asset, request.callback, request.options);
    });
}

void AssetPoolLoader::SpawnGameObject_Impl(const std::string& poolname, const std::string& bundle,
                                           const std::string& asset, const Callback& callback,
                                           AssetLoadOptions options) {
    const std::string longName = asset.empty() ? std::string() : PrefabName(bundle, asset);
    // With an asset name, the bundle \"model/sword.ab\" and the asset \"Blade\" give
    // \"model/sword.abBlade\". Without one, the bundle's name serves directly and no string is
    // built.
    const std::string& prefabName = asset.empty() ? bundle : longName;
    // Looked up again, since the pool may have been destroyed while the request was queued.
    Ref<SpawnPool> pool = PoolManager::FindSpawnPool(poolname);
    if (pool && pool->GetPrefab(prefabName)) return Answer(callback, *pool, prefabName);
    // The lambda copies the name and the callback although they are references here. It has to,
    // because the request that owns the originals may be reused before the template arrives.
    AssetLoader::LoadAssetAsGameObject(
        bundle, asset,
        [=](Template* loaded, const AssetRefPtr& ref) {
            if (!pool) return callback ? callback(nullptr) : void();  // the pool was destroyed with its scene
            Attempt(prefabName, [&] {
                if (loaded) CreatePrefabPool(*pool, prefabName, loaded->root().transform(), ref);
            });
            // If the load failed, no prefab pool was made, so this finds no prefab, logs that and
            // passes null.
            Answer(callback, *pool, prefabName);
        },
        options);
}

void AssetPoolLoader::CreatePrefabPool(SpawnPool& pool, const std::string& prefabName, Transform& newPrefab,
                                       const AssetRefPtr& bundle) {
    // Two requests can both start loading before the pool knows the template. The second one to
    // arrive ends here.
    if (pool.GetPrefab(prefabName)) return;
    // The main template of a bundle can be requested by two names: with and without the asset's name after the
    // bundle's.
    if (PrefabPool* known = pool.GetPrefabPool(newPrefab)) {
        known->otherNames.push_back(prefabName);
        return pool.SetupPrefabPool(*known);  // applies culling settings that were requested under the new name
    }
    if (!pool.prefabPoolCreator)
        throw InvalidOperation(fmt::format(
            "prefabs can't be added to SpawnPool {}: its owner creates all of its prefab pools", pool.poolName));
    // Each copy needs a component that holds its PooledAsset. It is added to the template, so that all copies get it.
    SceneObject& original = newPrefab.sceneObject();
    // A template that already got the component, for example through another pool, doesn't get a
    // second one.
    if (original.isTemplate() && !original.GetComponent<IPooledAssetOwner>())
        original.AddComponent<PooledAssetOwnerBriskBehaviour>();
    std::unique_ptr<PrefabPool> made = pool.prefabPoolCreator(newPrefab);
    // The name must be set before the setup, which finds culling settings by name. Everything has
    // to be done before the last line, which moves the prefab pool away.
    made->prefabPoolName = prefabName;
    pool.SetupPrefabPool(*made);
    made->SetAssetRef(bundle);
    pool.CreatePrefabPool(std::move(made));
}

void AssetPoolLoader::Preload(const std::string& poolname, const std::string& bundle, const std::string& asset) {
    SpawnGameObject(poolname, bundle, asset,
                    [](const PooledAssetPtr& made) {
                        // The copy goes back at once, which leaves it in the pool for a later
                        // request.
                        if (made) made->Despawn();
                    },
                    {eABLoadPriority::eLow, true});
}

bool AssetPoolLoader::SetCache(const std::string& poolname, const std::string& optionName, const std::string& bundle,
                               const std::string& asset, bool wanted) {
    std::vector<std::string> variants = AssetBundleNameLOD::Instance().GetAllVariants(bundle);
    if (variants.empty()) return false;
    SpawnPool& pool = PoolManager::GetSpawnPool(poolname);
    // Reached only for a pool that exists, since the lookup before it throws otherwise.
    // ClearAllCache later visits the pools in this set.
    s_SpawnPoolHasRuntimeCache.insert(poolname);
    for (const std::string& variant : variants) pool.SetupPrefabPool(PrefabName(variant, asset), optionName, wanted);
    return true;
}

void AssetPoolLoader::ClearCache(const std::string& poolname) {
    // A pool that is gone by now is skipped.
    if (SpawnPool* pool = PoolManager::FindSpawnPool(poolname)) pool->ClearRuntimePrefabPoolConfigOfPrefab();
}

void AssetPoolLoader::ClearAllCache() {
    // Empties the set first and walks over the old content, so each pool is visited once and the
    // next call starts afresh.
    for (const std::string& name : std::exchange(s_SpawnPoolHasRuntimeCache, {})) ClearCache(name);
}

void GameObjectSpawner::SpawnGameObject(const std::string& bundle, const std::string& asset,
                                        AssetPoolLoader::Callback callback, bool syncLoad) {
    // Replacing the token makes all earlier requests outdated. This must happen before the new
    // request, whose answer can arrive during the call below.
    m_Latest = std::make_shared<char>();
    const UpdateManager* updates = UpdateManager::Instance();
    if (needDownloadCallback && updates && updates->IsNeedDownload(bundle)) needDownloadCallback(true);
    AssetPoolLoader::SpawnGameObject(
        m_Poolname, bundle, asset,
        [this, latest = std::weak_ptr(m_Latest), callback = std::move(callback)](const PooledAssetPtr& made) {
            // The token is checked before anything else, because it dies with the spawner: if it
            // has expired, `this` may be dangling and must not be touched.
            if (latest.expired() || !callback) {
                if (made) made->Despawn();
                return;
            }
            // Cleared before the callback, which may start a new request; clearing afterwards
            // would discard that request's token. The callback comes last, so no member is used
            // after it.
            m_Latest.reset();
            if (needDownloadCallback) needDownloadCallback(false);
            callback(made);
        },
        {m_Priority, syncLoad});
}

}  // namespace client
