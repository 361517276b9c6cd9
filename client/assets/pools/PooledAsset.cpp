#include "client/assets/pools/PooledAsset.h"

#include "client/assets/pools/SpawnPool.h"
#include "client/common/ComponentsBelow.h"
#include "client/common/TransformUtil.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/tween/Tween.h"

namespace client {

IPooledAssetOwner& PooledAsset::OwnerOf(SceneObject& instance) {
    if (auto* owner = instance.GetComponent<IPooledAssetOwner>()) return *owner;
    LogWarning("AddComponent PooledAssetOwnerBriskBehaviour in runtime {} use LoadAssetAsGameObject instead ? ",
               instance.name());
    return instance.AddComponent<PooledAssetOwnerBriskBehaviour>();
}

void PooledAsset::OnInitialize(SceneObject& instance) {
    m_Transform = &instance.transform();
    m_AssetObjectName = instance.name();
}

// Notifies a listener. An exception must not prevent the other listeners from being notified, nor the object from
// returning to its pool.
void PooledAsset::Tell(const Ref<IPooledAssetSpawnPoolEventListener>& listener, auto notice) {
    if (!listener) return;
    try {
        notice(*listener);
    } catch (const std::exception& e) {
        LogException(e, m_AssetObjectName);
    }
}

void PooledAsset::OnCreate(SpawnPool& pool) {
    m_SpawnPool = &pool;
    m_SpawnCount = 1;
    ForEachBelow<IPooledAssetSpawnPoolEventListener>(gameObject(),
                                                     [this](auto& listener) { AttachRuntimeComponent(listener); });
    for (size_t i = 0, count = m_RuntimeComponents.size(); i < count; ++i)
        Tell(m_RuntimeComponents[i], [this](auto& listener) { listener.OnCreateFromSpawnPool(*this); });
}

void PooledAsset::AttachRuntimeComponent(IPooledAssetSpawnPoolEventListener& listener) {
    m_RuntimeComponents.emplace_back(&listener);
}

void PooledAsset::Respawn() {
    m_IsSpawned = true;
    const uint32_t count = ++m_SpawnCount;
    RemoveDead(m_RuntimeComponents);
    if (m_RuntimeComponents.empty()) {  // the pool has replaced the components, so the new ones are collected
        PooledAsset::OnCreate(*m_SpawnPool);
        m_SpawnCount = count;
        return;
    }
    for (size_t i = 0; i < m_RuntimeComponents.size(); ++i)
        Tell(m_RuntimeComponents[i], [](auto& listener) { listener.OnRespawnFromSpawnPool(); });
}

void PooledAsset::Despawn() {
    if (!m_IsSpawned || IsApplicationQuited) return;
    m_IsSpawned = false;
    if (!m_Transform) return LogError("GameObject is destroy {}", m_AssetObjectName);
    for (size_t i = m_RuntimeComponents.size(); i-- > 0;)
        Tell(m_RuntimeComponents[i], [](auto& listener) { listener.OnDespawnToSpawnPool(); });
    if (!m_SpawnPool) return Destroy(gameObject());  // the pool was destroyed
    if (m_SpawnPool->dontReparent)
        m_SpawnPool->Despawn(*m_Transform);
    else
        m_SpawnPool->Despawn(*m_Transform, m_SpawnPool->group());
}

void PooledAsset::OnDestroy() {
    if (IsApplicationQuited) return;
    m_RuntimeComponents.clear();
    m_IsSpawned = false;
    if (m_SpawnPool) m_SpawnPool->RemoveFromSpawned(m_Transform);
}

void AttachmentPooledAsset::Respawn() {
    if (std::exchange(needKillTween, false)) TransformUtil::Reset(transform());
    PooledAsset::Respawn();
}

void AttachmentPooledAsset::Despawn() {
    if (needKillTween && m_Transform) Tweens::KillAll({.target = m_Transform.get()});
    PooledAsset::Despawn();
}

void PooledAssetOwnerBriskBehaviour::OnDestroy() {
    if (PooledAssetPtr last = std::exchange(pooledAsset, nullptr)) last->OnDestroy();
}

void HUDPooledAsset::Despawn() {
    m_LogicVisible = true;
    if (const PooledAssetPtr wrapper = pooledAsset) wrapper->Despawn();
}

void HUDPooledAsset::SetVisible_Impl(bool visible) {
    transform().SetLocalScale(visible ? Vec3::one : Vec3::zero);
}

}  // namespace client
