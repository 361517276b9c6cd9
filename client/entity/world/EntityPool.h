// The scene objects of entities, by kind. What leaves the view goes back and becomes the next monster, drop or player.
//
//     Monster* wolf = EntityPool::CreateEntity<Monster>(TYPE_MONSTER);
//     EntityPool::DespawnEntity(*wolf, 2);      // when its last action has ended, after two seconds at the latest
#pragma once

#include "client/assets/pools/TransformPool.h"
#include "client/net/eEntityType.h"

namespace client {

// What the pool asks of an entity.
class IPooledEntity : public IPoolableBriskBehaviour {
public:
    virtual int entityType() const = 0;
    virtual int64_t entityID() const = 0;
    virtual bool isRunningMainCommand() const { return false; }  // it dies, or walks off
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
    std::vector<EntityPoolProp> mEntityPoolProp;  // made ahead, in this order
    std::vector<EntityGameObjectTemplate> m_EntityGameObjectTemplate;

    // The entity world's: where entities live, and what a preloaded one needs.
    static inline std::function<Transform*()> entityRoot;
    static inline std::function<void(IPooledEntity& entity, int entityType)> spawnPreloadCreature;

    static EntityPool* GetInstance() { return s_Instance.get(); }
    // One entity a frame.
    SequenceHandle Preload() { return StartSequence(PreloadAll()); }

    // From the kind's template, if it has one.
    static SceneObject& NewEntityGameObject(int entityType);
    // With the component of its kind. None for kinds that are not pooled.
    static IPooledEntity* NewEntity(int entityType);
    // Of the kind's own class where there is one, else a plain T.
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
    // All that wait, at once: the map changes.
    static void RemoveAllDelayDestroy();
    static std::vector<IPooledEntity*> DelayedEntities();
    // The first that waits of a kind; an id below 0 fits all.
    static IPooledEntity* FindEntityTypeID(int64_t id, int entityType);

    void Awake() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(EntityPool, (TransformPool), (mEntityPoolProp, m_EntityGameObjectTemplate), (), ())

protected:
    void OnRespawnTransform(Transform& transform) override { transform.SetLocalScale(Vec3::one); }

private:
    struct EntityDestroy {
        double duetime;  // unscaled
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
