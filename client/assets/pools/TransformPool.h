// A pool for objects that are built by code instead of templates: entities by their kind, and effect objects. The
// object that returned last is used first; surplus objects are destroyed a few at a time.
//
//     auto& effect = pool.Spawn<EffectObject>(PoolDefines::PoolID_EffectObject, [](int) { return &NewEffect(); });
//     pool.Despawn(effect, 2);        // moved below the pool now, returned in two seconds
//
// An object can return only once: further calls are ignored, but an immediate return replaces a delayed one.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

struct PoolDefines {
    static constexpr int PoolID_None = -1, PoolID_EffectObject = 0;
};

// Interface of components that can be kept in a TransformPool.
class IPoolableBriskBehaviour {
public:
    int poolGroup = 0, poolID = PoolDefines::PoolID_None;
    virtual void OnDespawn() {}
    virtual void OnRespawn() {}
    virtual void DespawnSelf(float delay = 0) = 0;

    bool isInPool() const { return isInPool_; }

protected:
    ~IPoolableBriskBehaviour() = default;

private:
    friend class TransformPool;
    bool isInPool_ = false;
    // number of requested returns; a delayed return is ignored if another one was requested since
    uint32_t returns_ = 0;
};

class TransformPool : public Component {
public:
    Ref<Transform> TRPoolTransform;  // parent of the unused objects; null: this pool's object
    int cullAbove = 8;               // number of unused objects of each kind that stay
    int cullDelay = 30;              // seconds between two rounds of destroying objects
    int cullMaxPerPass = 2;
    // if there are more kinds than this, kinds that haven't been requested lately are removed
    int removePoolAbove = 32;

    // Takes an object of this kind from the pool. If there is none, `createHandler` creates one; without it, returns
    // null.
    template <class T>
    T* Spawn(int key, const std::function<T*(int key)>& createHandler = nullptr) {
        if (IPoolableBriskBehaviour* free = TakeFree(key)) {
            if (T* found = dynamic_cast<T*>(free)) return Respawn(*free), found;
            throw WrongType(fmt::format("pool {} keeps objects of another class under the key {}", name(), key));
        }
        T* made = createHandler ? createHandler(key) : nullptr;
        if (made) made->poolID = key;
        return made;
    }
    void Despawn(IPoolableBriskBehaviour& object);
    void Despawn(IPoolableBriskBehaviour& object, float delay);
    // Puts an object back into the pool without calling its OnDespawn.
    void Free(IPoolableBriskBehaviour& object);

    void ClearTransform();
    int TransformCount() const;
    int keyCount() const { return int(freeTransform.size()); }
    std::string GetDebugMessage() const;
    static std::string GetAllDebugMessage();

    void Awake() override;
    void Update() override;
    void OnDestroy() override { std::erase(s_ActiveTransformPoolBase, this); }

    BOOST_DESCRIBE_CLASS(TransformPool, (Component),
                         (TRPoolTransform, cullAbove, cullDelay, cullMaxPerPass, removePoolAbove), (), ())

protected:
    virtual void OnRespawnTransform(Transform& transform);

private:
    struct PooledTransformList {
        std::vector<Ref<IPoolableBriskBehaviour>> free;
        double cullAt = 0;        // game time at which surplus free objects are destroyed next; 0: not scheduled
        double useTimestamp = 0;  // game time of the last request
    };
    IPoolableBriskBehaviour* TakeFree(int key);
    void Respawn(IPoolableBriskBehaviour& object);
    void Put(IPoolableBriskBehaviour& object);
    Sequence DespawnLater(Ref<IPoolableBriskBehaviour> object, uint32_t request, float delay);
    void Cull(PooledTransformList& list);

    std::map<int, PooledTransformList> freeTransform;
    static inline std::vector<TransformPool*> s_ActiveTransformPoolBase;
};
using TransformIntKeyPool = TransformPool;

}  // namespace client
