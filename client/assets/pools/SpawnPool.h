// Objects that are shown again and again: effects, attachments, signs over heads. They come out of a named pool and go
// back into it instead of being destroyed.
//
//     SpawnPool& pool = PoolManager::GetSpawnPool(PreDefinedSpawnPools::Effects);
//     Transform* spark = pool.Spawn(sparkTemplate, place);        // its template must have been given to the pool
//     pool.Despawn(*spark, 2);
//
// From bundles use AssetPoolLoader: it brings the template and wraps what it spawns in a PooledAsset.
#pragma once

#include "client/assets/pools/PrefabPool.h"
#include "client/assets/pools/SpawnPoolCreator.h"
#include "engine/core/Sequence.h"

namespace engine {
class AudioSource;
}

namespace client {

// Replace copying and destroying, for one pool or for all.
struct InstanceHandler {
    using InstantiateDelegate = std::function<SceneObject&(const SceneObject& prefab, const Vec3&, const Quat&)>;
    using DestroyDelegate = std::function<void(SceneObject& instance)>;
    static inline InstantiateDelegate InstantiateDelegates;
    static inline DestroyDelegate DestroyDelegates;

    static SceneObject& InstantiatePrefab(const SceneObject& prefab, const Vec3& position, const Quat& rotation);
    static void DestroyInstance(SceneObject& instance);
};

class SpawnPool : public Component {
public:
    // Before the component is created:
    std::string poolName;  // taken from the object's name when empty
    PrefabPoolConfig prefabPoolConfig;
    PrefabPoolType prefabPoolType = PrefabPoolType::SetActive;
    PooledAssetType pooledAssetType = PooledAssetType::GameObject;
    bool dontReparent = false;  // copies stand where they were made
    bool inActiveRoot = false;  // copies live below an inactive child
    bool _dontDestroyOnLoad = false;
    bool dontGC = false;  // the release of old pools passes it over
    bool logMessages = false;

    PrefabPoolCreator prefabPoolCreator;
    PooledAssetCreator pooledAssetCreator;
    InstanceHandler::InstantiateDelegate instantiateDelegates;
    InstanceHandler::DestroyDelegate destroyDelegates;

    // A zero place or no rotation means that of the pool, for a copy that has to be made. None when the template's pool
    // is at its limit. Throws NotImplemented for a template that isn't in this pool.
    Transform* Spawn(Transform& prefab, const Vec3& position = {}, const Quat& rotation = {},
                     Transform* parent = nullptr);
    // Plays it, and takes it back when the sound ends.
    AudioSource* SpawnAudio(Transform& prefab, const Vec3& position = {}, const Quat& rotation = {},
                            Transform* parent = nullptr);
    void Despawn(Transform& instance);
    void Despawn(Transform& instance, Transform* parent);
    // Not if it is switched off before.
    void Despawn(Transform& instance, float seconds, Transform* parent = nullptr);
    void DespawnAll();
    // It was destroyed, in use or not.
    void RemoveFromSpawned(const Ref<Transform>& instance);

    bool IsSpawned(const Transform& instance) const;
    int Count() const;  // in use
    const std::vector<std::unique_ptr<PrefabPool>>& PrefabPools() const { return _prefabPools; }
    PrefabPool* GetPrefabPool(const Transform& prefab) const;
    PrefabPool* GetPrefabPool(const std::string& prefabPoolName) const;
    Transform* GetPrefab(const std::string& prefabPoolName) const;
    // Of which it is a copy, in use or not.
    Transform* GetPrefab(const SceneObject& instance) const;
    Transform* group() const { return group_.get(); }  // copies live below it

    // Takes over the template, which needs a name and must be new here, and makes the copies it wants ahead.
    PrefabPool& CreatePrefabPool(std::unique_ptr<PrefabPool> prefabPool);
    void ClearPrefabs();

    // Named settings, from the pool's children; see RuntimePrefabPoolOptionBehaviour.
    std::map<std::string, PrefabPoolConfig> runtimePrefabPoolConfig;
    // Some want them for a template, each by an option of his own: the latest counts, and whoever goes takes his own.
    // An unknown option means the settings of the pool. No option: nobody wants any more.
    void SetupPrefabPool(const std::string& prefabPoolName, const std::string& option, bool wanted = true);
    void SetupPrefabPool(PrefabPool& pool) const;
    void ClearRuntimePrefabPoolConfigOfPrefab();

    // Destroys copies that nobody uses, where templates go when they are not needed. With `cullSelf` all of them are
    // such templates from now on.
    void ClearDespawned(bool cullSelf = false);
    void ClearDespawned(PrefabPool& pool);

    SceneObject& InstantiatePrefab(const SceneObject& prefab, const Vec3& position, const Quat& rotation);
    void DestroyInstance(SceneObject& instance);
    // Below another parent, in the same place; interface elements keep their numbers instead.
    static void Reparent(Transform& instance, Transform* parent);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SpawnPool, (Component),
                         (poolName, prefabPoolConfig, prefabPoolType, pooledAssetType, dontReparent, inActiveRoot,
                          _dontDestroyOnLoad, dontGC, logMessages),
                         (), ())

private:
    friend class PrefabPool;
    Sequence DespawnLater(Ref<Transform> instance, float seconds, Ref<Transform> parent);
    Sequence DespawnAfterSound(Ref<AudioSource> source);
    Sequence PreloadOverTime(std::string prefabPoolName);

    Ref<Transform> group_;
    std::vector<std::unique_ptr<PrefabPool>> _prefabPools;
    std::vector<std::pair<std::string, std::string>> optionsOfPrefabs_;  // by a name of the prefab's; the latest last
};

// Settings with a name, "<PlayerAttachment>", on a child of a spawn pool.
class RuntimePrefabPoolOptionBehaviour : public Component {
public:
    PrefabPoolConfig m_RuntimePrefabPoolConfig;
    void Start() override;
    BOOST_DESCRIBE_CLASS(RuntimePrefabPoolOptionBehaviour, (Component), (m_RuntimePrefabPoolConfig), (), ())
};

}  // namespace client
