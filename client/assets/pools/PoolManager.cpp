#include "client/assets/pools/PoolManager.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

SpawnPool& PoolManager::Create(const std::string& poolName, SceneObject* owner,
                               const std::function<void(SpawnPool&)>& fill) {
    return (owner ? *owner : SceneObject::Create(poolName)).AddComponent<SpawnPool>([&](SpawnPool& pool) {
        pool.poolName = poolName;
        if (fill) fill(pool);
    });
}

void PoolManager::Add(SpawnPool& pool) {
    if (FindSpawnPool(pool.poolName))
        return LogError(
            "A pool with the name '{}' already exists. This should only happen if a SpawnPool with this name is added "
            "to a scene twice.",
            pool.poolName);
    _pools[pool.poolName] = &pool;
    if (auto listeners = onCreatedDelegates.find(pool.poolName); listeners != onCreatedDelegates.end())
        listeners->second.Fire(pool);
}

void PoolManager::Remove(SpawnPool& pool) {
    if (FindSpawnPool(pool.poolName) == &pool) _pools.Remove(pool.poolName);
}

SpawnPool* PoolManager::FindSpawnPool(const std::string& name) {
    Ref<SpawnPool>* found = _pools.Find(name);
    return found ? found->get() : nullptr;
}

SpawnPool& PoolManager::GetSpawnPool(const std::string& name) {
    if (SpawnPool* pool = FindSpawnPool(name)) return *pool;
    throw KeyNotFound("GetSpawnPool unable to find SpawnPool " + name);
}

bool PoolManager::Destroy(const std::string& poolName) {
    SpawnPool* pool = FindSpawnPool(poolName);
    if (pool)
        engine::Destroy(pool->sceneObject());
    else
        LogError("PoolManager: Unable to destroy '{}'. Not in PoolManager", poolName);
    return pool;
}

void PoolManager::DestroyAll() {
    for (auto& [name, pool] : std::exchange(_pools, {}))
        if (pool) engine::Destroy(pool->sceneObject());
}

void PoolManager::AddOnCreatedDelegate(const std::string& poolName, Delegate<void(SpawnPool&)> callback) {
    onCreatedDelegates[poolName].Add(std::move(callback));
}

void PoolManager::RemoveOnCreatedDelegate(const std::string& poolName, const Delegate<void(SpawnPool&)>& callback) {
    auto listeners = onCreatedDelegates.find(poolName);
    if (listeners == onCreatedDelegates.end())
        throw KeyNotFound("No OnCreatedDelegates found for pool name '" + poolName + "'.");
    listeners->second.Remove(callback);
}

// ---- destroying unused copies

void PoolManager::ClearDespawned() {
    ForceClearDespawned(false, {});
}

void PoolManager::ForceClearDespawned(bool cullSelf, const std::vector<std::string>& cullSelfPoolNames) {
    for (auto& [name, pool] : _pools)
        if (pool) pool->ClearDespawned(cullSelf && (cullSelfPoolNames.empty() || Contains(cullSelfPoolNames, name)));
}

void PoolManager::SearchOldPrefabPoolAndClear(int releaseCount) {
    std::vector<std::pair<SpawnPool*, PrefabPool*>> templates;
    for (auto& [name, pool] : _pools)
        if (pool && !pool->dontGC)
            for (const std::unique_ptr<PrefabPool>& each : pool->PrefabPools())
                templates.emplace_back(pool.get(), each.get());
    std::stable_sort(templates.begin(), templates.end(),
                     [](auto& a, auto& b) { return a.second->lastSpawnTime() < b.second->lastSpawnTime(); });
    if (releaseCount < int(templates.size())) templates.resize(size_t(std::max(releaseCount, 0)));
    for (auto [pool, each] : templates) pool->ClearDespawned(*each);
}

std::string SpawnPoolInfo::GetPrefab() const {
    std::string names;
    for (const std::unique_ptr<PrefabPool>& each : pool->PrefabPools()) names += each->prefabPoolName + "\n";
    return names;
}

std::string SpawnPoolInfo::List(const std::vector<Ref<Transform>>& (PrefabPool::*copies)() const) const {
    std::string names;
    for (const std::unique_ptr<PrefabPool>& each : pool->PrefabPools()) {
        names += each->prefabPoolName + ":\n";
        for (const Ref<Transform>& copy : (each.get()->*copies)())
            if (copy) names += "  " + copy->name() + "\n";
    }
    return names;
}

}  // namespace client
