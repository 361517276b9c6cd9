#include "client/entity/world/EntityPool.h"

#include "engine/core/Instantiate.h"
#include "engine/core/Time.h"

namespace client {

void IPooledEntity::DespawnSelf(float delay) {
    EntityPool::DespawnEntity(*this, delay);
}

void EntityPool::Awake() {
    s_Instance = this;
    TransformPool::Awake();
    for (const EntityGameObjectTemplate& each : m_EntityGameObjectTemplate)
        if (!m_EntityGameObjectTemplateLookup.emplace(each.entityType, each.templateGameObject).second)
            throw DuplicateKey(fmt::format("two templates for entities of kind {}", each.entityType));
}

// ---- new ones

SceneObject& EntityPool::NewEntityGameObject(int entityType) {
    if (s_Instance) {
        auto found = s_Instance->m_EntityGameObjectTemplateLookup.find(entityType);
        if (found != s_Instance->m_EntityGameObjectTemplateLookup.end()) return Instantiate(*found->second);
    }
    return SceneObject::Create("New Game Object");
}

const Type* EntityPool::ClassOf(int poolID) {
    static const std::map<int, const char*> classes{{TYPE_OTHER_PLAYER, "OtherPlayer"},
                                                    {TYPE_MONSTER, "Monster"},
                                                    {TYPE_NPC, "NPC"},
                                                    {TYPE_PET, "OtherPet"},
                                                    {TYPE_OBJ, "SceneTrap"},
                                                    {TYPE_DROPBAG, "DropObject"},
                                                    {TYPE_SUMMON, "Summon"},
                                                    {TYPE_DROPBAG_CLIENT, "ClientDropObject"},
                                                    {TYPE_OTHER_PLAYER_ROBOT, "PlayerAvatarRobot"},
                                                    {TYPE_PET_ROBOT, "PlayerPetRobot"},
                                                    {TYPE_NPC_ROBOT, "NPCRobot"},
                                                    {TYPE_MONSTER_ROBOT, "MonsterRobot"}};
    auto name = classes.find(poolID);
    return name == classes.end() ? nullptr : Type::Find(name->second);
}

IPooledEntity* EntityPool::NewEntity(int entityType) {
    const Type* type = ClassOf(entityType);
    if (!type) return nullptr;
    auto* entity = dynamic_cast<IPooledEntity*>(&NewEntityGameObject(entityType).AddComponent(*type));
    if (entity) entity->poolID = entityType;
    return entity;
}

Sequence EntityPool::PreloadAll() {
    if (entityRoot) TRPoolTransform = entityRoot();
    for (size_t i = 0; i < mEntityPoolProp.size(); ++i) {
        for (int left = mEntityPoolProp[i].preloadCount; left > 0; --left) {
            const int kind = mEntityPoolProp[i].entityType;
            IPooledEntity* entity = NewEntity(kind);
            if (!entity) break;
            if (spawnPreloadCreature) spawnPreloadCreature(*entity, kind);
            Free(*entity);
            co_await NextFrame();
        }
    }
}

// ---- back

void EntityPool::DespawnEntity(IPooledEntity& entity, float delay) {
    if (entity.isInPool()) return;
    auto& component = dynamic_cast<Component&>(entity);
    if (delay <= 0 || !s_Instance || !component.sceneObject().activeInHierarchy()) return DespawnEntity_Impl(entity);
    component.transform().SetParent(s_Instance->TRPoolTransform.get());
    for (EntityDestroy& waiting : s_Instance->m_EntityDestroyList)
        if (waiting.entity.get() == &entity) return;
    s_Instance->m_EntityDestroyList.push_back({Time::exactUnscaledTime() + delay, &entity});
}

void EntityPool::DespawnEntity_Impl(IPooledEntity& entity) {
    if (s_Instance) {
        std::erase_if(s_Instance->m_EntityDestroyList, [&](auto& waiting) { return waiting.entity.get() == &entity; });
        if (entity.poolID != PoolDefines::PoolID_None) return s_Instance->Despawn(entity);
    }
    entity.OnDespawn();
    Destroy(dynamic_cast<Component&>(entity).sceneObject());
}

void EntityPool::RemoveAllDelayDestroy() {
    if (!s_Instance) return;
    std::vector<EntityDestroy> all = std::exchange(s_Instance->m_EntityDestroyList, {});
    for (size_t i = all.size(); i-- > 0;)
        if (all[i].entity) DespawnEntity_Impl(*all[i].entity);
}

void EntityPool::LateUpdate() {
    std::vector<Ref<IPooledEntity>> ready;
    std::erase_if(m_EntityDestroyList, [&](const EntityDestroy& waiting) {
        const bool stays =
            waiting.entity && waiting.entity->isRunningMainCommand() && waiting.duetime >= Time::exactUnscaledTime();
        if (!stays) ready.push_back(waiting.entity);
        return !stays;
    });
    for (size_t i = ready.size(); i-- > 0;)
        if (ready[i]) DespawnEntity_Impl(*ready[i]);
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
