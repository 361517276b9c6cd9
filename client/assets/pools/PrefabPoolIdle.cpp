// Decides how long unused copies stay in their pool: the more often the template was used lately, the longer.
#include "client/assets/pools/PrefabPool.h"
#include "client/assets/pools/SpawnPool.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

void PrefabPool::SetupCulling(const PrefabPoolConfig& config) {
    culling = config;
    m_RuntimeCullDelay = config.cullDelay;
    preloadAmount = 0;
    StartCullAbove();
}

void PrefabPool::StartCullAbove() {
    if (culling.cullDespawned && totalCount() > culling.cullAbove) cullingActive = true;
}

void PrefabPool::OnAfterSpawn() {
    if (Time::exactUnscaledTime() - m_LastSpawnTime < culling.cullDelay)
        m_RuntimeCullDelay = std::min(m_RuntimeCullDelay + culling.smartCullDelayIncr, culling.smartCullDelayMax);
    m_LastSpawnTime = Time::exactUnscaledTime();
    m_CullDelayTimePassed = 0;
}

bool PrefabPool::OnUpdate(float step) {
    if (!prefab) {  // no copy can be used again
        RemoveDead(_despawned);
        culling.cullAbove = 0;
        ClearDespawned();
        return !wantsToGo();
    }
    if (!cullingActive) return true;
    m_SmartCullDelayDecrTimePassed += step;
    if (m_SmartCullDelayDecrTimePassed >= float(culling.smartCullDelayDecrInterval)) {
        m_SmartCullDelayDecrTimePassed = 0;
        m_RuntimeCullDelay = std::max(m_RuntimeCullDelay - culling.smartCullDelayIncr, culling.cullDelay);
    }
    m_CullDelayTimePassed += step;
    if (m_CullDelayTimePassed < float(m_RuntimeCullDelay)) return true;
    m_CullDelayTimePassed = 0;
    ForgetDestroyed();
    if (totalCount() <= culling.cullAbove) return !wantsToGo();
    for (int i = 0; i < culling.cullMaxPerPass && totalCount() > culling.cullAbove && !_despawned.empty(); ++i)
        DestroyLastDespawned();
    return true;
}

bool PrefabPool::WasWrapped(const Ref<Transform>& destroyed) const {
    const auto known = destroyed ? copies_.end() : copies_.find(destroyed);
    return known != copies_.end() && known->second.isWrapped;
}

// Removes copies that their users destroyed instead of returning them.
void PrefabPool::ForgetDestroyed() {
    RemoveDead(_spawned);
    std::erase_if(_despawned, [this](const Ref<Transform>& each) { return WasWrapped(each); });
    std::erase_if(copies_, [](const auto& each) { return !each.first; });
}

void PrefabPool::DestroyLastDespawned() {
    Ref<Transform> instance = _despawned.back();
    _despawned.pop_back();
    copies_.erase(instance);
    if (instance)
        spawnPool->DestroyInstance(instance->sceneObject());
    else
        LogError("Inst already Destroy {}", prefabPoolName);
}

void PrefabPool::ClearDespawned() {
    ForgetDestroyed();
    while (!_despawned.empty() && totalCount() > culling.cullAbove) DestroyLastDespawned();
}

}  // namespace client
