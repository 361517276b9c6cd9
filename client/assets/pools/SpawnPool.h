// A named pool for objects that are shown again and again, such as effects, attachments and overhead displays. Objects
// return to the pool instead of being destroyed.
//
//     SpawnPool& pool = PoolManager::GetSpawnPool(PreDefinedSpawnPools::Effects);
//     Transform* spark = pool.Spawn(sparkTemplate, place);        // the pool must know the template
//     pool.Despawn(*spark, 2);
//
// For objects from bundles use AssetPoolLoader: it loads the template and gives out its copies as PooledAssets.
#pragma once

#include "client/assets/pools/PrefabPool.h"
#include "client/assets/pools/SpawnPoolCreator.h"
#include "engine/core/Sequence.h"

namespace engine {
class AudioSource;
}

namespace client {

// Functions that replace the cloning and destroying of copies, for one pool or for all.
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
    // Set these before the component awakes:
    std::string poolName;  // if empty, derived from the object's name
    PrefabPoolConfig prefabPoolConfig;
    PrefabPoolType prefabPoolType = PrefabPoolType::SetActive;
    PooledAssetType pooledAssetType = PooledAssetType::GameObject;
    bool dontReparent = false;  // returned copies keep their parent
    bool inActiveRoot = false;  // copies are placed below an inactive child of the pool's object
    bool _dontDestroyOnLoad = false;
    bool dontGC = false;  // skipped by SearchOldPrefabPoolAndClear
    bool logMessages = false;

    PrefabPoolCreator prefabPoolCreator;
    PooledAssetCreator pooledAssetCreator;
    InstanceHandler::InstantiateDelegate instantiateDelegates;
    InstanceHandler::DestroyDelegate destroyDelegates;

    // Returns an unused copy of the template, or a new one. For a new copy, a zero position or identity rotation is
    // replaced by the pool's. Returns null if the template has reached its limit. Throws NotImplemented if the pool
    // doesn't know the template.
    Transform* Spawn(Transform& prefab, const Vec3& position = {}, const Quat& rotation = {},
                     Transform* parent = nullptr);
    // Like Spawn, but also plays the copy's audio source. The copy returns to the pool when the sound has ended.
    AudioSource* SpawnAudio(Transform& prefab, const Vec3& position = {}, const Quat& rotation = {},
                            Transform* parent = nullptr);
    void Despawn(Transform& instance);
    void Despawn(Transform& instance, Transform* parent);
    // Returns the copy to the pool after `seconds`, unless it is deactivated before.
    void Despawn(Transform& instance, float seconds, Transform* parent = nullptr);
    void DespawnAll();
    // Removes a destroyed copy from the pool, whether it was in use or not.
    void RemoveFromSpawned(const Ref<Transform>& instance);

    bool IsSpawned(const Transform& instance) const;
    int Count() const;  // number of copies in use
    const std::vector<std::unique_ptr<PrefabPool>>& PrefabPools() const { return _prefabPools; }
    PrefabPool* GetPrefabPool(const Transform& prefab) const;
    PrefabPool* GetPrefabPool(const std::string& prefabPoolName) const;
    Transform* GetPrefab(const std::string& prefabPoolName) const;
    // Returns the template from which this copy was made, whether it is in use or not.
    Transform* GetPrefab(const SceneObject& instance) const;
    Transform* group() const { return group_.get(); }  // the parent of all copies for which the caller chooses no other

    // Adds a template and preloads its copies. Throws if it has no name, or if the pool already knows the template or
    // its name.
    PrefabPool& CreatePrefabPool(std::unique_ptr<PrefabPool> prefabPool);
    void ClearPrefabs();

    // Named culling settings, read from the pool's children; see RuntimePrefabPoolOptionBehaviour.
    std::map<std::string, PrefabPoolConfig> runtimePrefabPoolConfig;
    // Applies the named settings to a template, or withdraws them (`wanted` = false). Several callers can apply
    // different options: the latest one is used, and each caller withdraws its own. An unknown option stands for the
    // pool's own settings; an empty option withdraws all.
    void SetupPrefabPool(const std::string& prefabPoolName, const std::string& option, bool wanted = true);
    void SetupPrefabPool(PrefabPool& pool) const;
    void ClearRuntimePrefabPoolConfigOfPrefab();

    // Destroys the unused copies of all templates that have `cullSelfWhenEmpty`. If `cullSelf` is true, it first sets
    // `cullSelfWhenEmpty` for all templates.
    void ClearDespawned(bool cullSelf = false);
    void ClearDespawned(PrefabPool& pool);

    SceneObject& InstantiatePrefab(const SceneObject& prefab, const Vec3& position, const Quat& rotation);
    void DestroyInstance(SceneObject& instance);
    // Changes the parent and keeps the world position; UI elements keep their local position instead.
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
    // The culling settings that callers have applied, as pairs of template name and option, the latest last.
    std::vector<std::pair<std::string, std::string>> optionsOfPrefabs_;
};

// Culling settings on a child object of a spawn pool. The object's name, such as "<PlayerAttachment>", is the name of
// the settings.
class RuntimePrefabPoolOptionBehaviour : public Component {
public:
    PrefabPoolConfig m_RuntimePrefabPoolConfig;
    void Start() override;
    BOOST_DESCRIBE_CLASS(RuntimePrefabPoolOptionBehaviour, (Component), (m_RuntimePrefabPoolConfig), (), ())
};

}  // namespace client
