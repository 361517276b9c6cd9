// Finds all spawn pools by name.
//
//     SpawnPool& effects = PoolManager::GetSpawnPool(PreDefinedSpawnPools::Effects);
//     PoolManager::ClearDespawned();                       // between two scenes
#pragma once

#include "client/assets/pools/SpawnPool.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Signal.h"

namespace client {

struct PreDefinedSpawnPools {
    static constexpr const char *ClientDropObject = "[Pool]ClientDropObject", *ShadowNode = "[Pool]ShadowNode",
                                *HUDText = "[Pool]HUDText", *HUDHeadOver = "[Pool]HUDHeadOver",
                                *Effects = "[Pool]GameEffect", *Attachments = "[Pool]Attachments",
                                *FlowObjects = "[Pool]FlowObjects", *HUD3D = "[Pool]HUD3D",
                                *DropObjectEffect = "[Pool]DropObjectEffect", *HitEffect = "[Pool]HitEffect",
                                *UIEffect = "[Pool]UIEffect";
};

// Names of culling settings for single templates; see SpawnPool::SetupPrefabPool.
struct PredefinedPrefabPoolRuntimeConfig {
    static constexpr const char *PlayerSkillEffect = "<PlayerSkillEffect>", *PlayerModelEffect = "<PlayerModelEffect>",
                                *PlayerAttachment = "<PlayerAttachment>", *Lua = "<Lua>";
};

class PoolManager {
public:
    // Creates a spawn pool, as a component of `owner` or, if that is null, of a new object.
    static SpawnPool& Create(const std::string& poolName, SceneObject* owner = nullptr,
                             const std::function<void(SpawnPool&)>& fill = nullptr);
    // Returns the pool with this name. Throws KeyNotFound if there is none.
    static SpawnPool& GetSpawnPool(const std::string& name);
    static SpawnPool* FindSpawnPool(const std::string& name);
    static const OrderedMap<std::string, Ref<SpawnPool>>& Pools() { return _pools; }
    static bool Destroy(const std::string& poolName);  // returns false if there is no such pool
    static void DestroyAll();

    // Adds a callback that is called whenever a pool of this name is created.
    static void AddOnCreatedDelegate(const std::string& poolName, Delegate<void(SpawnPool&)> callback);
    // Removes a callback. Throws KeyNotFound if this name never had one.
    static void RemoveOnCreatedDelegate(const std::string& poolName, const Delegate<void(SpawnPool&)>& callback);

    // Destroys the unused copies of all templates that have `cullSelfWhenEmpty`.
    static void ClearDespawned();
    // Like ClearDespawned. If `cullSelf` is true, it first sets `cullSelfWhenEmpty` for all templates of the named
    // pools, or of all pools if the list is empty.
    static void ForceClearDespawned(bool cullSelf, const std::vector<std::string>& cullSelfPoolNames);
    // Does the same as ClearDespawned, but only for the `releaseCount` least recently used templates.
    static void SearchOldPrefabPoolAndClear(int releaseCount);

private:
    friend class SpawnPool;
    static void Add(SpawnPool& pool);
    static void Remove(SpawnPool& pool);

    static inline OrderedMap<std::string, Ref<SpawnPool>> _pools;
    static inline std::unordered_map<std::string, Signal<void(SpawnPool&)>> onCreatedDelegates;
};

// Lists the contents of a pool for developers, one name per line.
class SpawnPoolInfo : public Component {
public:
    Ref<SpawnPool> pool;
    std::string GetPrefab() const;
    std::string GetActive() const { return List(&PrefabPool::spawned); }
    std::string GetInActive() const { return List(&PrefabPool::despawned); }
    BOOST_DESCRIBE_CLASS(SpawnPoolInfo, (Component), (pool, GetPrefab, GetActive, GetInActive), (), ())

private:
    std::string List(const std::vector<Ref<Transform>>& (PrefabPool::*copies)() const) const;
};

MARKER(PoolManagerTest)

}  // namespace client
