// The scene object of one played effect. Its visible part comes from a pool once the asset is loaded. The object
// disappears by itself when the effect ends, so don't keep pointers to it: hold the handle, or its EffectPtr.
//
//     std::shared_ptr<EffectPtr> aura = effect->ThisWeakPtr();
//     if (aura->IsVaild()) aura->RequestSleep(true);
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/assets/pools/PooledAsset.h"
#include "client/effects/material/IAddonEnableData.h"
#include "client/effects/play/EffectInfo.h"
#include "client/frame/base/WeakPtr.h"
#include "client/frame/contracts/IGameEntityPtr.h"

namespace client {

class EffectMoveBase;
class EffectPtr;
class ParticleSystemController;

// Loop: plays until it is stopped or its lifetime is over. Once and Custom also end when their particles do.
enum class LifeTimeType { Loop = 0, Once = 1, Custom = 2 };
BOOST_DESCRIBE_ENUM(LifeTimeType, Loop, Once, Custom)

enum class EffectMoveType : int32_t {
    eEffectMoveNone = 0,
    eEffectMoveBase = 1,
    eEffectMoveAttach = 6,
    eEffectMove2PointsDirection = 7,
    eEffectMovePath = 8,
    eEffectMovePathAttach = 9,
    eEffectMoveLineRenderer = 10
};

class EffectObjectBase : public Component, public IAddonTarget {
public:
    int renderLayer = 0;
    std::string userID;  // name by which skills find the effect again; see GenerateUserID
    std::string groupID;
    LifeTimeType particleLifeEndEventType = LifeTimeType::Loop;
    // called once, when the effect's asset has loaded
    std::function<void(SceneObject& rendered)> onAssetLoadFinishAction;
    const EffectInfo* effectInfo = nullptr;
    std::string assetbundleName;  // the effect's bundle for the current level of detail

    int Handle() const { return m_Handle; }
    const std::shared_ptr<EffectPtr>& ThisWeakPtr() const { return m_WeakPtr; }
    bool IsAwaken() const { return m_IsAwaken; }
    bool IsDead() const { return m_IsDead; }
    bool hasRenderObject() const { return m_HasRenderObject; }
    void SetAddonData(std::shared_ptr<IAddonEnableData> data) override { addonData = std::move(data); }
    // Keeps a bundle loaded until the effect ends.
    void SetAssetRef(AssetRefPtr assetRef) { m_AssetRef.SetAssetRef(std::move(assetRef)); }

    // Sets the render layer and the sorting layer that the effect's renderers get when its asset has loaded. `order` is
    // added to their sorting orders. Does nothing if `sortingLayerName` is empty.
    void SetSortOrder(const std::string& sortingLayerName, int order, int layer);
    void SetLocalScale(const Vec3& scale) { transform().SetLocalScale(scale); }
    void SetLocalRotZero() { transform().SetLocalRotation(Quat::identity); }
    void SetVisible(bool visible) { sceneObject().SetActive(visible); }
    void SetAnimatorState(int animationID, bool trigger);
    void OnMoveTimeout(const Vec3& pos) { RequestSleep(true); }

    virtual void Pause() {}
    virtual void Resume() {}
    virtual void SpawnAssetFinish(int handle, const PooledAssetPtr& asset) = 0;
    // Fades out, then ends. With `detaching` it leaves its parent first, so that it finishes even if the parent
    // disappears.
    virtual void RequestSleep(bool detaching) = 0;
    virtual void DestroyEffect();  // ends immediately
    virtual void DetachMovement() { ThrowOnlyEffects(); }
    virtual EffectMoveBase* AddAttachMovement(EffectMoveType type) { ThrowOnlyEffects(); }
    virtual void SetCurrentLifetime(int milliseconds) { ThrowOnlyEffects(); }

    void Awake() override;
    void OnDestroy() override { CleanupAndReset(); }

    BOOST_DESCRIBE_CLASS(EffectObjectBase, (Component), (userID, groupID, renderLayer), (), ())

protected:
    friend class GameEffectMgr;
    [[noreturn]] void ThrowOnlyEffects() const;
    void ResetMemberBeforeRespawn();
    // Releases what the effect uses and makes its EffectPtr invalid. Further calls do nothing until the object is taken
    // from the pool again.
    virtual void CleanupAndReset();

    std::shared_ptr<IAddonEnableData> addonData;
    std::string m_SortLayerName;
    int m_SortOrder = 0;
    bool m_ResetSort = false;
    PooledAssetPtr m_PooledAsset;
    int m_Handle = -1;
    bool m_IsAwaken = true, m_IsDead = false, m_HasRenderObject = false;

private:
    std::shared_ptr<EffectPtr> m_WeakPtr;
    AssetRefHolder m_AssetRef;
};

class EffectPtr : public WeakPtr<EffectObjectBase>, public ICachedTransform {
public:
    using WeakPtr::WeakPtr;
    static const std::shared_ptr<EffectPtr>& emptyptr();
    void RequestSleep(bool detaching);
    Transform* cachedTransform() const override;
};

}  // namespace client
