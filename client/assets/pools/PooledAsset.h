// The handle through which pooled objects are used. Each object keeps its handle for its whole lifetime. The handle
// notifies the object's components (IPooledAssetSpawnPoolEventListener) when the object leaves its pool and when it
// returns.
//
//     PooledAssetPtr sword = ...;              // from AssetPoolLoader
//     sword->transform().SetParent(&hand);
//     sword->Despawn();                        // returns it to its pool; don't use it afterwards
#pragma once

#include "client/Common.h"
#include "client/common/IPooledAssetSpawnPoolEventListener.h"
#include "engine/core/SceneObject.h"

namespace client {

class SpawnPool;
class PooledAsset;
using PooledAssetPtr = std::shared_ptr<PooledAsset>;

// Base of the components that hold the PooledAsset of their object.
class IPooledAssetOwner {
public:
    PooledAssetPtr pooledAsset;

protected:
    ~IPooledAssetOwner() = default;
};

class PooledAsset : public std::enable_shared_from_this<PooledAsset> {
public:
    // Set when the program quits; objects no longer return to their pools then.
    static inline bool IsApplicationQuited = false;

    // Returns the handle of an object that has just left the pool; creates it if this is the object's first use.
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
    virtual void Despawn();  // returns the object to its pool, unless it is there already
    virtual void OnDestroy();

    SceneObject& gameObject() const { return m_Transform->sceneObject(); }
    Transform& transform() const { return *m_Transform; }
    const std::string& name() const { return m_Transform->name(); }
    void SetName(const std::string& name) { m_Transform->SetName(name); }
    uint32_t SpawnCount() const { return m_SpawnCount; }  // number of uses so far
    SpawnPool* spawnPool() const { return m_SpawnPool.get(); }
    bool isSpawned() const { return m_IsSpawned; }

    BOOST_DESCRIBE_CLASS(PooledAsset, (), (), (), ())

    void AttachRuntimeComponent(IPooledAssetSpawnPoolEventListener& listener);
    // Returns the listener of exactly this class, or null.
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

// Attachments such as weapons, wings and hair. With `needKillTween`, the tweens that move the attachment are ended when
// it returns to the pool.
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

// Base of overhead displays. They are hidden by a scale of 0, which is cheaper than deactivating the object.
class HUDPooledAsset : public PooledAssetOwnerBriskBehaviour, public IPooledAssetSpawnPoolEventListener {
public:
    void OnRespawnFromSpawnPool() override { SetVisible_Impl(GetVisible()); }
    void OnDespawnToSpawnPool() override { SetVisible_Impl(false); }

    // returns the display to its pool; it is visible again at its next use, whatever SetVisible was last called with
    virtual void Despawn();
    // Returns whether the display should be visible. Derived classes may add conditions.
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

// Overhead displays that are objects in the 3D scene; hidden by deactivating the object.
class HUD3DPooledAsset : public HUDPooledAsset {
public:
    BOOST_DESCRIBE_CLASS(HUD3DPooledAsset, (HUDPooledAsset), (), (), ())

protected:
    void SetVisible_Impl(bool visible) override { sceneObject().SetActive(visible); }
};

// Interface through which the code for character models uses pooled attachments.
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
