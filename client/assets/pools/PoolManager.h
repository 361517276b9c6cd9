// All spawn pools by their names.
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

// Names of settings that single templates may get.
struct PredefinedPrefabPoolRuntimeConfig {
    static constexpr const char *PlayerSkillEffect = "<PlayerSkillEffect>", *PlayerModelEffect = "<PlayerModelEffect>",
                                *PlayerAttachment = "<PlayerAttachment>", *Lua = "<Lua>";
};

class PoolManager {
public:
    // On an object of its own, or on the given one.
    static SpawnPool& Create(const std::string& poolName, SceneObject* owner = nullptr,
                             const std::function<void(SpawnPool&)>& fill = nullptr);
    // Throws KeyNotFound.
    static SpawnPool& GetSpawnPool(const std::string& name);
    static SpawnPool* FindSpawnPool(const std::string& name);
    static const OrderedMap<std::string, Ref<SpawnPool>>& Pools() { return _pools; }
    static bool Destroy(const std::string& poolName);  // false for an unknown one
    static void DestroyAll();

    // Told each time when a pool of this name is created.
    static void AddOnCreatedDelegate(const std::string& poolName, Delegate<void(SpawnPool&)> callback);
    // Throws KeyNotFound for a name that nobody asked about.
    static void RemoveOnCreatedDelegate(const std::string& poolName, const Delegate<void(SpawnPool&)>& callback);

    // Destroys copies that nobody uses, where templates go when they are not needed.
    static void ClearDespawned();
    // The same; with `cullSelf` the named pools, or all when none are named, let go of every template.
    static void ForceClearDespawned(bool cullSelf, const std::vector<std::string>& cullSelfPoolNames);
    // Of the templates that were needed longest ago.
    static void SearchOldPrefabPoolAndClear(int releaseCount);

private:
    friend class SpawnPool;
    static void Add(SpawnPool& pool);
    static void Remove(SpawnPool& pool);

    static inline OrderedMap<std::string, Ref<SpawnPool>> _pools;
    static inline std::unordered_map<std::string, Signal<void(SpawnPool&)>> onCreatedDelegates;
};

// What a pool holds, for developers: names, one a line.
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
