// Delays the return of entities to the pool. A dying creature stays until its death animation has ended, but at most
// for the given delay. A living, idle creature stays for the whole delay.
#include "client/entity/creature/SceneObject.h"
#include "client/entity/world/EntityPool.h"
#include "engine/core/Lists.h"
#include "engine/core/Time.h"

namespace client {

// Entities that were alive and idle when their despawn was requested. They stay for the whole delay; all others return
// to the pool as soon as their current command ends.
static std::vector<Ref<IPooledEntity>> standing;

void EntityPool::DespawnEntity(IPooledEntity& entity, float delay) {
    if (entity.isInPool()) return;
    auto& component = dynamic_cast<Component&>(entity);
    if (delay <= 0 || !s_Instance || !component.sceneObject().activeInHierarchy()) return DespawnEntity_Impl(entity);
    component.transform().SetParent(s_Instance->TRPoolTransform.get());
    for (EntityDestroy& waiting : s_Instance->m_EntityDestroyList)
        if (waiting.entity.get() == &entity) return;
    // Removes destroyed entities, and this entity's entry from its previous use.
    std::erase_if(standing, [&](const auto& each) { return !each || each.get() == &entity; });
    s_Instance->m_EntityDestroyList.push_back({Time::exactUnscaledTime() + delay, &entity});
    const auto* creature = dynamic_cast<const EntitySystem::SceneObject*>(&entity);
    if (!entity.isRunningMainCommand() && !(creature && creature->IsDead())) standing.push_back(&entity);
}

void EntityPool::LateUpdate() {
    std::vector<Ref<IPooledEntity>> ready;
    std::erase_if(m_EntityDestroyList, [&](const EntityDestroy& waiting) {
        const bool stays = waiting.entity && waiting.duetime >= Time::exactUnscaledTime() &&
                           (Contains(standing, waiting.entity) || waiting.entity->isRunningMainCommand());
        if (!stays) ready.push_back(waiting.entity);
        return !stays;
    });
    for (size_t i = ready.size(); i-- > 0;)
        if (ready[i]) DespawnEntity_Impl(*ready[i]);
}

void EntityPool::RemoveAllDelayDestroy() {
    if (!s_Instance) return;
    std::vector<EntityDestroy> all = std::exchange(s_Instance->m_EntityDestroyList, {});
    for (size_t i = all.size(); i-- > 0;)
        if (all[i].entity) DespawnEntity_Impl(*all[i].entity);
}

std::vector<IPooledEntity*> EntityPool::DelayedEntities() {
    std::vector<IPooledEntity*> all;
    for (const EntityDestroy& waiting : s_Instance ? s_Instance->m_EntityDestroyList : std::vector<EntityDestroy>())
        if (waiting.entity) all.push_back(waiting.entity.get());
    return all;
}
IPooledEntity* EntityPool::FindEntityTypeID(int64_t id, int entityType) {
    for (IPooledEntity* waiting : DelayedEntities())
        if (waiting->entityType() == entityType && (id < 0 || waiting->entityID() == id)) return waiting;
    return nullptr;
}

}  // namespace client
