// Free objects that the program builds itself: entities by their kind, effect objects. The one that came back last goes
// out first; what is too much is destroyed a few at a time.
//
//     auto& effect = pool.Spawn<EffectObject>(PoolDefines::PoolID_EffectObject, [](int) { return &NewEffect(); });
//     pool.Despawn(effect, 2);        // leaves its place now, goes back in two seconds
//
// An object goes back once: a second return is ignored, and one at once takes the place of one that waits.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

struct PoolDefines {
    static constexpr int PoolID_None = -1, PoolID_EffectObject = 0;
};

// A component that goes into such a pool.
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
    uint32_t returns_ = 0;  // asked for; a later one makes a waiting one void
};

class TransformPool : public Component {
public:
    Ref<Transform> TRPoolTransform;  // free objects live below it; the pool itself when unset
    int cullAbove = 8;               // free ones of each kind stay
    int cullDelay = 30;              // seconds between two rounds
    int cullMaxPerPass = 2;
    int removePoolAbove = 32;  // with more kinds than this, those that nobody asks for are forgotten

    // None when nothing is free and nobody makes one.
    template <class T>
    T* Spawn(int key, const std::function<T*(int key)>& createHandler = nullptr) {
        if (IPoolableBriskBehaviour* free = TakeFree(key)) {
            if (T* found = dynamic_cast<T*>(free)) return Respawn(*free), found;
            throw WrongType(fmt::format("{} keeps another class under {}", name(), key));
        }
        T* made = createHandler ? createHandler(key) : nullptr;
        if (made) made->poolID = key;
        return made;
    }
    void Despawn(IPoolableBriskBehaviour& object);
    void Despawn(IPoolableBriskBehaviour& object, float delay);
    // Into the pool without a word to it.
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
        double cullAt = 0;        // game time of the next round; 0: none is due
        double useTimestamp = 0;  // last asked for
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
