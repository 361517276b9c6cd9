/*
 * Hands out blob shadows and walk markers made from templates. Awake numbers the distinct shadow
 * templates, maps entity types to these numbers and names the prefab pools after them.
 * CreateShadowNode relies on the same numbers, so it has nothing to offer before Awake. Start
 * prepares one marker, which the first CreateGotoEffect uses up.
 */
#include "client/entity/looks/EntityStaticPrefabs.h"

#include "client/actor/ghosts/EffectGhostMotion.h"
#include "client/assets/pools/PoolManager.h"
#include "client/assets/pools/SpawnPool.h"
#include "engine/core/Attempt.h"

namespace client {

void EntityStaticPrefabs::Awake() {
    SharedSingletonBehaviour::Awake();
    for (const EntityTypeForPrefab& each : entityTypeForPrefab) {
        auto known = std::find(m_ShadowPrefabs.begin(), m_ShadowPrefabs.end(), each.shadowPrefab);
        // For a new template, known is the end, so the index equals the size before the push_back
        // below: the templates A, B, A give 0, 1, 0.
        if (!m_EntityTypeForPrefabLookup.emplace(each.entityType, int(known - m_ShadowPrefabs.begin())).second)
            throw DuplicateKey(fmt::format("two shadows for entities of kind {}", each.entityType));
        if (known == m_ShadowPrefabs.end()) m_ShadowPrefabs.push_back(each.shadowPrefab);
    }
    SpawnPool* pool = PoolManager::FindSpawnPool(PreDefinedSpawnPools::ShadowNode);
    for (size_t i = 0; pool && i < m_ShadowPrefabs.size(); ++i) {
        // An empty template gets no pool but keeps its index, so the numbers in the lookup stay
        // right. CreateShadowNode returns null for it.
        if (!m_ShadowPrefabs[i]) continue;
        auto copies = std::make_unique<PrefabPool>(*m_ShadowPrefabs[i]);
        copies->prefabPoolName = std::to_string(i);
        copies->staysWhenEmpty = true;
        pool->CreatePrefabPool(std::move(copies));
    }
    if (m_animationGroup) m_animationGroup->Initialize();
    if (!ghostMotionAnimationCurve.keys.empty()) EffectGhostMotion::defaultAnimationCurve = ghostMotionAnimationCurve;
}

void EntityStaticPrefabs::Start() {
    preloadGoToEffect = Copy<RefHolderParticle>(GotoPrefabs, CurrentGotoPrefab);
    if (!preloadGoToEffect) return;
    // Copy has activated the marker, so it is hidden here until CreateGotoEffect needs it.
    preloadGoToEffect->sceneObject().SetActive(false);
    preloadGoToEffect->transform().SetParent(&transform());
}

RefHolderParticle* EntityStaticPrefabs::CreateGotoEffect() {
    // The exchange empties the field, so the prepared marker is given away only once.
    const Ref<RefHolderParticle> ready = std::exchange(preloadGoToEffect, nullptr);
    if (!ready) return Copy<RefHolderParticle>(GotoPrefabs, CurrentGotoPrefab);
    ready->sceneObject().SetActive(true);
    return ready.get();
}

ShadowNode* EntityStaticPrefabs::CreateShadowNode(eEntityType entityType) {
    auto index = m_EntityTypeForPrefabLookup.find(entityType);
    return CreateShadowNode(index == m_EntityTypeForPrefabLookup.end() ? 0 : index->second);
}
ShadowNode* EntityStaticPrefabs::CreateShadowNode(int index) {
    if (index < 0 || size_t(index) >= m_ShadowPrefabs.size()) {
        LogError("unable to index shadow prefab {}", index);
        return nullptr;
    }
    SpawnPool* pool = PoolManager::FindSpawnPool(PreDefinedSpawnPools::ShadowNode);
    Transform* copy = nullptr;
    if (pool && m_ShadowPrefabs[size_t(index)])  // a failure is only logged: the shadow isn't essential
        Attempt("a round shadow", [&] { copy = pool->Spawn(*m_ShadowPrefabs[size_t(index)]); });
    return copy ? copy->GetComponent<ShadowNode>() : nullptr;
}

int EntityStaticPrefabs::GetAnimatorGroupID(int poseID, int actionID) {
    const EntityStaticPrefabs* all = Instance();
    // Also -1 while there is no instance or no group table.
    return all && all->m_animationGroup ? all->m_animationGroup->GetGroupID(poseID, actionID) : -1;
}

}  // namespace client
