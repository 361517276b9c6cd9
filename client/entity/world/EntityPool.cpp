#include "client/entity/world/EntityPool.h"

#include "engine/core/Instantiate.h"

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

// ---- creating entities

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

// ---- returning entities

void EntityPool::DespawnEntity_Impl(IPooledEntity& entity) {
    if (s_Instance) {
        std::erase_if(s_Instance->m_EntityDestroyList, [&](auto& waiting) { return waiting.entity.get() == &entity; });
        if (entity.poolID != PoolDefines::PoolID_None) return s_Instance->Despawn(entity);
    }
    entity.OnDespawn();
    Destroy(dynamic_cast<Component&>(entity).sceneObject());
}

}  // namespace client
