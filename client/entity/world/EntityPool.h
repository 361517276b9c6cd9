// A pool of the entities' scene objects, by kind. An entity that leaves the view is returned and reused for the next
// monster, drop or player.
//
//     Monster* wolf = EntityPool::CreateEntity<Monster>(TYPE_MONSTER);
//     EntityPool::DespawnEntity(*wolf, 2);      // when its current action has ended, after two seconds at the latest
#pragma once

#include "client/assets/pools/TransformPool.h"
#include "client/net/eEntityType.h"

namespace client {

// The interface that pooled entities implement.
class IPooledEntity : public IPoolableBriskBehaviour {
public:
    virtual int entityType() const = 0;
    virtual int64_t entityID() const = 0;
    // whether the entity is busy, for example dying or walking; its return to the pool then waits
    virtual bool isRunningMainCommand() const { return false; }
    void DespawnSelf(float delay = 0) override;
};

struct EntityPoolProp {
    int entityType = TYPE_NONE;
    int preloadCount = 4;
    BOOST_DESCRIBE_CLASS(EntityPoolProp, (), (entityType, preloadCount), (), ())
};

struct EntityGameObjectTemplate {
    Ref<SceneObject> templateGameObject;
    int entityType = TYPE_NONE;
    BOOST_DESCRIBE_CLASS(EntityGameObjectTemplate, (), (templateGameObject, entityType), (), ())
};

class EntityPool : public TransformPool {
public:
    std::vector<EntityPoolProp> mEntityPoolProp;  // what Preload creates, in this order
    std::vector<EntityGameObjectTemplate> m_EntityGameObjectTemplate;

    // Set by the entity world: the parent of all entities, and the set-up of preloaded ones.
    static inline std::function<Transform*()> entityRoot;
    static inline std::function<void(IPooledEntity& entity, int entityType)> spawnPreloadCreature;

    static EntityPool* GetInstance() { return s_Instance.get(); }
    // Creates the entities listed in mEntityPoolProp, one per frame.
    SequenceHandle Preload() { return StartSequence(PreloadAll()); }

    // Creates the object from the kind's template, or an empty one if there is no template.
    static SceneObject& NewEntityGameObject(int entityType);
    // Creates an object with the component for its kind. Returns null for kinds that aren't pooled.
    static IPooledEntity* NewEntity(int entityType);
    // Takes an entity from the pool or creates one. Its class is the one registered for the kind, or T if there is
    // none.
    template <class T>
    static T* CreateEntity(int poolID) {
        auto make = [](int kind) {
            const Type* type = ClassOf(kind);
            const Type& asked = TypeOf<T>();
            return dynamic_cast<T*>(&NewEntityGameObject(kind).AddComponent(type && type->Is(asked) ? *type : asked));
        };
        return s_Instance ? s_Instance->Spawn<T>(poolID, make) : make(poolID);
    }

    static void DespawnEntity(IPooledEntity& entity, float delay);
    // Returns all entities to the pool at once whose return was delayed. Called when the map changes.
    static void RemoveAllDelayDestroy();
    static std::vector<IPooledEntity*> DelayedEntities();
    // Returns the first entity of that kind whose return to the pool is delayed, or null. An `id` below 0 matches any.
    static IPooledEntity* FindEntityTypeID(int64_t id, int entityType);

    void Awake() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(EntityPool, (TransformPool), (mEntityPoolProp, m_EntityGameObjectTemplate), (), ())

protected:
    void OnRespawnTransform(Transform& transform) override { transform.SetLocalScale(Vec3::one); }

private:
    struct EntityDestroy {
        double duetime;  // when the entity returns to the pool at the latest, in seconds of unscaled time
        Ref<IPooledEntity> entity;
    };
    static const Type* ClassOf(int poolID);
    static void DespawnEntity_Impl(IPooledEntity& entity);
    Sequence PreloadAll();

    std::map<int, Ref<SceneObject>> m_EntityGameObjectTemplateLookup;
    std::vector<EntityDestroy> m_EntityDestroyList;
    static inline Ref<EntityPool> s_Instance;
};

}  // namespace client
