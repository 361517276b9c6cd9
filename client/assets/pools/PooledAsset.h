// What users of pooled objects hold. One wrapper belongs to each object for its whole life and tells the components on
// it that listen (IPooledAssetSpawnPoolEventListener) when it comes out of its pool and goes back.
//
//     PooledAssetPtr sword = ...;              // from AssetPoolLoader
//     sword->transform().SetParent(&hand);
//     sword->Despawn();                        // back into its pool; don't use it afterwards
#pragma once

#include "client/Common.h"
#include "client/common/IPooledAssetSpawnPoolEventListener.h"
#include "engine/core/SceneObject.h"

namespace client {

class SpawnPool;
class PooledAsset;
using PooledAssetPtr = std::shared_ptr<PooledAsset>;

// The component that knows the wrapper.
class IPooledAssetOwner {
public:
    PooledAssetPtr pooledAsset;

protected:
    ~IPooledAssetOwner() = default;
};

class PooledAsset : public std::enable_shared_from_this<PooledAsset> {
public:
    // True once the program ends: nothing goes back to its pool any more.
    static inline bool IsApplicationQuited = false;

    // For an object that has just come out of the pool: its first time or not.
    template <class T>
    static std::shared_ptr<T> Create(SpawnPool& pool, SceneObject& instance) {
        PooledAssetPtr& owned = OwnerOf(instance).pooledAsset;
        const PooledAssetPtr wrapper = owned ? owned : owned = std::make_shared<T>();
        if (wrapper->m_Transform) {
            wrapper->Respawn();
        } else {
            wrapper->OnInitialize(instance);
            wrapper->OnCreate(pool);
        }
        return std::dynamic_pointer_cast<T>(wrapper);
    }
    static IPooledAssetOwner& OwnerOf(SceneObject& instance);

    virtual ~PooledAsset() = default;
    virtual void OnCreate(SpawnPool& pool);
    virtual void Respawn();
    virtual void Despawn();  // once; nothing when it is back already
    virtual void OnDestroy();

    SceneObject& gameObject() const { return m_Transform->sceneObject(); }
    Transform& transform() const { return *m_Transform; }
    const std::string& name() const { return m_Transform->name(); }
    void SetName(const std::string& name) { m_Transform->SetName(name); }
    uint32_t SpawnCount() const { return m_SpawnCount; }  // how often it came out
    SpawnPool* spawnPool() const { return m_SpawnPool.get(); }
    bool isSpawned() const { return m_IsSpawned; }

    BOOST_DESCRIBE_CLASS(PooledAsset, (), (), (), ())

    void AttachRuntimeComponent(IPooledAssetSpawnPoolEventListener& listener);
    // Of exactly this class, among the listeners.
    template <class T>
    T* GetRuntimeComponent() const {
        for (const auto& each : m_RuntimeComponents)
            if (auto* listener = each.get(); listener && typeid(*listener) == typeid(T))
                return static_cast<T*>(listener);
        return nullptr;
    }
    template <class T>
    T& GetOrAddRuntimeComponent() {
        if (T* present = GetRuntimeComponent<T>()) return *present;
        T& added = gameObject().AddComponent<T>();
        added.OnCreateFromSpawnPool(*this);
        AttachRuntimeComponent(added);
        return added;
    }

protected:
    void Tell(const Ref<IPooledAssetSpawnPoolEventListener>& listener, auto notice);

    Ref<Transform> m_Transform;
    std::string m_AssetObjectName;
    Ref<SpawnPool> m_SpawnPool;
    uint32_t m_SpawnCount = 0;
    bool m_IsSpawned = true;
    std::vector<Ref<IPooledAssetSpawnPoolEventListener>> m_RuntimeComponents;

private:
    void OnInitialize(SceneObject& instance);
};

class EffectPooledAsset : public PooledAsset {};

// Weapons, wings and hair may be moved by tweens, which must not go on with the next user.
class AttachmentPooledAsset : public PooledAsset {
public:
    bool needKillTween = false;
    void Respawn() override;
    void Despawn() override;
};

class PooledAssetOwnerBriskBehaviour : public Component, public IPooledAssetOwner {
public:
    bool isSpawned() const { return pooledAsset && pooledAsset->isSpawned(); }
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(PooledAssetOwnerBriskBehaviour, (Component), (), (), ())
};

// Signs over heads. They go and come by their size, which spares them switching off and on.
class HUDPooledAsset : public PooledAssetOwnerBriskBehaviour, public IPooledAssetSpawnPoolEventListener {
public:
    void OnRespawnFromSpawnPool() override { SetVisible_Impl(GetVisible()); }
    void OnDespawnToSpawnPool() override { SetVisible_Impl(false); }

    virtual void Despawn();  // the next user finds it visible
    // As its owner wants it, and as far as it can be.
    virtual bool GetVisible() const { return m_LogicVisible; }
    void SetVisible(bool visible) {
        m_LogicVisible = visible;
        SetVisible_Impl(GetVisible());
    }

    BOOST_DESCRIBE_CLASS(HUDPooledAsset, (PooledAssetOwnerBriskBehaviour), (), (), ())

protected:
    virtual void SetVisible_Impl(bool visible);

private:
    bool m_LogicVisible = true;
};

// Those that stand in the scene are switched off.
class HUD3DPooledAsset : public HUDPooledAsset {
public:
    BOOST_DESCRIBE_CLASS(HUD3DPooledAsset, (HUDPooledAsset), (), (), ())

protected:
    void SetVisible_Impl(bool visible) override { sceneObject().SetActive(visible); }
};

// What appearance code asks of a pooled attachment.
class IAttachmentPooledAsset {
public:
    virtual ~IAttachmentPooledAsset() = default;
    virtual void SetRendererLayer(int layer) = 0;
    virtual void SetRendererEnable(bool flag) = 0;
    virtual void RestoreRenderers(bool resetMaterialBlock) = 0;
    virtual void Despawn() = 0;
    virtual void SetMaterialKeyword(const std::string& keyword, bool flag) = 0;
};

}  // namespace client
