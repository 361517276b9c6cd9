#include "client/assets/pools/SpawnPool.h"

#include "client/assets/loaders/CloneUtility.h"
#include "client/assets/pools/PoolManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/text/Text.h"
#include "engine/ui/RectTransform.h"

namespace client {

SceneObject& InstanceHandler::InstantiatePrefab(const SceneObject& prefab, const Vec3& position, const Quat& rotation) {
    if (InstantiateDelegates) return InstantiateDelegates(prefab, position, rotation);
    return CloneUtility::CloneGameObject(prefab, nullptr, {.position = position, .rotation = rotation});
}

void InstanceHandler::DestroyInstance(SceneObject& instance) {
    if (DestroyDelegates) return DestroyDelegates(instance);
    Destroy(instance);
}

SceneObject& SpawnPool::InstantiatePrefab(const SceneObject& prefab, const Vec3& position, const Quat& rotation) {
    return (instantiateDelegates ? instantiateDelegates : InstanceHandler::InstantiatePrefab)(prefab, position,
                                                                                              rotation);
}

void SpawnPool::DestroyInstance(SceneObject& instance) {
    (destroyDelegates ? destroyDelegates : InstanceHandler::DestroyInstance)(instance);
}

void SpawnPool::Reparent(Transform& instance, Transform* parent) {
    if (instance.parent() == parent) return;
    const bool isInterface = dynamic_cast<RectTransform*>(&instance);
    instance.SetParent(parent, isInterface ? Placement::Local : Placement::World);
}

// ---- life cycle of the pool

void SpawnPool::Awake() {
    prefabPoolConfig.configName = sceneObject().name();
    if (_dontDestroyOnLoad) sceneObject().KeepAcrossScenes();
    group_ = &transform();
    if (inActiveRoot) {
        SceneObject& root = SceneObject::Create(sceneObject().name() + "_root", &transform());
        root.SetActive(false);
        group_ = &root.transform();
    }
    if (poolName.empty()) poolName = ReplaceAll(ReplaceAll(group_->name(), "Pool", ""), "(Clone)", "");
    if (logMessages) LogInfo("SpawnPool {}: Initializing..", poolName);
    prefabPoolCreator = PoolSystemLocator::spawnPoolCreator->GetPrefabPoolCreator(prefabPoolType);
    pooledAssetCreator = PoolSystemLocator::spawnPoolCreator->GetPooledAssetCreator(pooledAssetType);
    PoolManager::Add(*this);
}

void SpawnPool::Update() {
    const float step = Time::delta();
    std::erase_if(_prefabPools, [&](const std::unique_ptr<PrefabPool>& pool) { return !pool->OnUpdate(step); });
}

void SpawnPool::OnDestroy() {
    if (logMessages) LogInfo("SpawnPool {}: Destroying...", poolName);
    PoolManager::Remove(*this);
    ClearPrefabs();
}

void SpawnPool::ClearPrefabs() {
    StopAllSequences();
    for (const std::unique_ptr<PrefabPool>& pool : std::exchange(_prefabPools, {})) pool->DestroyAll();
}

// ---- templates

PrefabPool& SpawnPool::CreatePrefabPool(std::unique_ptr<PrefabPool> prefabPool) {
    const std::string& name = prefabPool->prefabPoolName;
    if (name.empty()) throw BadArgument("prefabPool.prefabPoolName is empty");
    if (GetPrefabPool(*prefabPool->prefab))
        throw DuplicateKey(
            fmt::format("Prefab '{}' is already in  SpawnPool '{}'. Prefabs can be in more than 1 SpawnPool but cannot "
                        "be in the same SpawnPool twice.",
                        prefabPool->prefab->name(), poolName));
    if (GetPrefabPool(name))
        throw DuplicateKey(fmt::format("SpawnPool {} already has a prefab named {}", poolName, name));
    PrefabPool& added = *_prefabPools.emplace_back(std::move(prefabPool));
    added.spawnPool = this;
    if (logMessages) LogInfo("SpawnPool {}: Preloading {} {}", poolName, added.preloadAmount, added.prefab->name());
    added.PreloadInstances();
    return added;
}

Sequence SpawnPool::PreloadOverTime(std::string prefabPoolName) {
    PrefabPool* pool = GetPrefabPool(prefabPoolName);
    int copies = pool->preloadAmount;  // counted, since a copy that can't be reused doesn't stay in the pool
    co_await Seconds(pool->preloadDelay);
    for (; copies > 0 && (pool = GetPrefabPool(prefabPoolName)) && pool->totalCount() < pool->preloadAmount; --copies) {
        pool->Preload();
        co_await NextFrame();
    }
}

template <class Condition>
static PrefabPool* FindPool(const std::vector<std::unique_ptr<PrefabPool>>& pools, Condition condition) {
    auto found = std::find_if(pools.begin(), pools.end(), [&](auto& pool) { return condition(*pool); });
    return found == pools.end() ? nullptr : found->get();
}

PrefabPool* SpawnPool::GetPrefabPool(const Transform& prefab) const {
    return FindPool(_prefabPools, [&](const PrefabPool& pool) { return pool.prefab.get() == &prefab; });
}

PrefabPool* SpawnPool::GetPrefabPool(const std::string& name) const {
    return FindPool(_prefabPools, [&](const PrefabPool& pool) {
        return pool.prefab && (pool.prefabPoolName == name || Contains(pool.otherNames, name));
    });
}

Transform* SpawnPool::GetPrefab(const std::string& name) const {
    PrefabPool* pool = GetPrefabPool(name);
    return pool ? pool->prefab.get() : nullptr;
}

Transform* SpawnPool::GetPrefab(const SceneObject& instance) const {
    const Ref<Transform> sought = &instance.transform();
    PrefabPool* pool = FindPool(_prefabPools, [&](const PrefabPool& each) {
        return Contains(each.spawned(), sought) || Contains(each.despawned(), sought);
    });
    return pool ? pool->prefab.get() : nullptr;
}

// ---- spawning

Transform* SpawnPool::Spawn(Transform& prefab, const Vec3& position, const Quat& rotation, Transform* parent) {
    PrefabPool* pool = GetPrefabPool(prefab);
    if (!pool) throw NotImplemented(fmt::format("prefab {} is not in any pool", prefab.name()));
    Transform* instance = pool->SpawnInstance(position, rotation);
    if (instance && parent) Reparent(*instance, parent);
    return instance;
}

AudioSource* SpawnPool::SpawnAudio(Transform& prefab, const Vec3& position, const Quat& rotation, Transform* parent) {
    Transform* instance = Spawn(prefab, position, rotation, parent);
    AudioSource* source = instance ? instance->GetComponent<AudioSource>() : nullptr;
    if (!source) return nullptr;
    source->Play();
    StartSequence(DespawnAfterSound(source));
    return source;
}

Sequence SpawnPool::DespawnAfterSound(Ref<AudioSource> source) {
    do co_await NextFrame();
    while (source && source->isPlaying());
    if (!source) co_return;
    if (source->sceneObject().activeInHierarchy())
        Despawn(source->transform());
    else
        source->Stop();
}

// ---- despawning: returning instances to their pools

bool SpawnPool::IsSpawned(const Transform& instance) const {
    const Ref<const Transform> sought = &instance;
    return FindPool(_prefabPools, [&](const PrefabPool& pool) { return Contains(pool.spawned(), sought); });
}

int SpawnPool::Count() const {
    size_t count = 0;
    for (const std::unique_ptr<PrefabPool>& pool : _prefabPools) count += pool->spawned().size();
    return int(count);
}

void SpawnPool::Despawn(Transform& instance) {
    const Ref<Transform> back = &instance;
    for (const std::unique_ptr<PrefabPool>& pool : _prefabPools) {
        if (Contains(pool->spawned(), back)) return pool->DespawnInstance(instance);
        if (Contains(pool->despawned(), back))
            return LogError("SpawnPool {}: {} has already been despawned. You cannot despawn something more than once!",
                            poolName, instance.name());
    }
    LogError("SpawnPool {}: {} not found in SpawnPool", poolName, instance.name());
}

void SpawnPool::Despawn(Transform& instance, Transform* parent) {
    Reparent(instance, parent);
    Despawn(instance);
}

void SpawnPool::Despawn(Transform& instance, float seconds, Transform* parent) {
    if (seconds <= 0) return parent ? Despawn(instance, parent) : Despawn(instance);
    // The instance itself runs the delay, so that it ends with this use and can't affect the next one.
    if (instance.sceneObject().activeInHierarchy()) instance.StartSequence(DespawnLater(&instance, seconds, parent));
}

Sequence SpawnPool::DespawnLater(Ref<Transform> instance, float seconds, Ref<Transform> parent) {
    for (; seconds > 0; seconds -= Time::delta()) {
        co_await NextFrame();
        if (!instance || !instance->sceneObject().activeInHierarchy()) co_return;
    }
    if (parent) Reparent(*instance, parent.get());
    Despawn(*instance);
}

void SpawnPool::DespawnAll() {
    std::vector<Ref<Transform>> all;
    for (const std::unique_ptr<PrefabPool>& pool : _prefabPools)
        all.insert(all.end(), pool->spawned().begin(), pool->spawned().end());
    for (const Ref<Transform>& instance : all)
        if (instance) Despawn(*instance);
}

void SpawnPool::RemoveFromSpawned(const Ref<Transform>& instance) {
    FindPool(_prefabPools, [&](PrefabPool& pool) { return pool.Forget(instance); });
}

// ---- culling settings

static std::vector<std::string> NamesOf(const PrefabPool& pool) {
    std::vector<std::string> names = pool.otherNames;
    names.insert(names.begin(), pool.prefabPoolName);
    return names;
}

void SpawnPool::SetupPrefabPool(PrefabPool& pool) const {
    const std::vector<std::string> names = NamesOf(pool);
    const PrefabPoolConfig* config = &prefabPoolConfig;
    for (const auto& [name, option] : optionsOfPrefabs_) {
        const auto known = runtimePrefabPoolConfig.find(option);
        if (Contains(names, name) && known != runtimePrefabPoolConfig.end()) config = &known->second;
    }
    pool.SetupCulling(*config);
}

void SpawnPool::SetupPrefabPool(const std::string& name, const std::string& option, bool wanted) {
    PrefabPool* pool = GetPrefabPool(name);
    const std::vector<std::string> names = pool ? NamesOf(*pool) : std::vector{name};
    std::erase_if(optionsOfPrefabs_, [&](const auto& each) {
        return Contains(names, each.first) && (option.empty() || each.second == option);
    });
    if (wanted && !option.empty()) optionsOfPrefabs_.emplace_back(name, option);
    if (pool) SetupPrefabPool(*pool);
}

void SpawnPool::ClearRuntimePrefabPoolConfigOfPrefab() {
    for (const auto& [name, option] : std::exchange(optionsOfPrefabs_, {})) SetupPrefabPool(name, "");
}

void SpawnPool::ClearDespawned(bool cullSelf) {
    for (size_t i = _prefabPools.size(); i-- > 0;) {
        PrefabPool& pool = *_prefabPools[i];
        if (cullSelf) {
            pool.culling.cullSelfWhenEmpty = true;
            pool.culling.cullAbove = 0;
        }
        ClearDespawned(pool);
    }
}

void SpawnPool::ClearDespawned(PrefabPool& pool) {
    if (!pool.culling.cullSelfWhenEmpty) return;
    pool.ClearDespawned();
    if (pool.wantsToGo()) std::erase_if(_prefabPools, [&](auto& each) { return each.get() == &pool; });
}

void RuntimePrefabPoolOptionBehaviour::Start() {
    m_RuntimePrefabPoolConfig.configName = sceneObject().name();
    SpawnPool* pool = sceneObject().GetComponentInParent<SpawnPool>(true);
    if (!pool) throw InvalidOperation("a RuntimePrefabPoolOptionBehaviour needs a SpawnPool on its object or a parent");
    if (!pool->runtimePrefabPoolConfig.emplace(sceneObject().name(), m_RuntimePrefabPoolConfig).second)
        throw DuplicateKey(
            fmt::format("SpawnPool {} already has settings named {}", pool->poolName, sceneObject().name()));
}

}  // namespace client
