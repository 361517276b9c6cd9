// Holds the pools of entities and effect objects, and a pool of small objects for each class:
//
//     std::unique_ptr<FreezeEffect> freeze = ContainerObjectPoolManager::AllocPoolAbleObject<FreezeEffect>();
//     ContainerObjectPoolManager::Free(std::move(freeze));
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "client/assets/pools/TransformPool.h"

namespace client {

class IRecyclableObject : public IRecyclable {
public:
    virtual ~IRecyclableObject() = default;
};

class ContainerObjectPoolManager : public Component {
public:
    // an instance of the derived class EntityPool, which distinguishes the kinds of entities
    Ref<TransformPool> EntityPool;
    Ref<TransformIntKeyPool> EffectObjectPool;

    static ContainerObjectPoolManager* Instance() { return instance_.get(); }
    static TransformPool* GetEntityPool() { return instance_->EntityPool.get(); }
    static TransformIntKeyPool* GetEffectObjectPool() { return instance_->EffectObjectPool.get(); }

    template <class T>
    static std::unique_ptr<T> AllocPoolAbleObject() {
        return ObjectPoolDictionaryUtils::Get<T>(freeCache, typeid(T).name(),
                                                 {[](IRecyclableObject& object) { object.OnRecycle(); }});
    }
    static void Free(std::unique_ptr<IRecyclableObject> object) {
        if (!object) return;
        const IRecyclableObject& freed = *object;
        ObjectPoolDictionaryUtils::Recycle(freeCache, typeid(freed).name(), std::move(object));
    }

    void Awake() override { instance_ = this; }

    BOOST_DESCRIBE_CLASS(ContainerObjectPoolManager, (Component), (EntityPool, EffectObjectPool), (), ())

private:
    static inline ObjectPoolDictionaryUtils::Cache<std::string_view, IRecyclableObject> freeCache;
    static inline Ref<ContainerObjectPoolManager> instance_;
};

}  // namespace client
