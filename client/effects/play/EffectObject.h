// A particle effect as played by GameEffectMgr. Its objects are pooled.
#pragma once

#include "client/assets/pools/TransformPool.h"
#include "client/effects/play/EffectObjectBase.h"
#include "engine/tween/Tween.h"

namespace client {

class EffectObject;

// Reacts when the movement of an effect ends. The game provides its own handler (CreateMovementEventHandler).
class EffectMovementEventHandler {
public:
    explicit EffectMovementEventHandler(EffectObject* owner) : m_Owner(owner) {}
    virtual ~EffectMovementEventHandler() = default;
    virtual void OnTimeout(const Vec3& pos) { OnMovementEnd(pos); }
    virtual void OnCollision(const Vec3& pos) { OnMovementEnd(pos); }
    virtual void OnMovementEnd(const Vec3& pos);
    virtual void OnDetach() { m_Owner = nullptr; }
    virtual void Register(EffectMoveBase& movement);

protected:
    Ref<EffectObject> m_Owner;
};

class EffectObject final : public EffectObjectBase, public IPoolableBriskBehaviour {
public:
    ParticleSystemController* parSysCtrl() const { return m_ParSysCtrl.get(); }
    EffectMovementEventHandler& movementEventHandler();

    void SetAddonData(std::shared_ptr<IAddonEnableData> data) override;
    void Pause() override;
    void Resume() override;
    void SpawnAssetFinish(int handle, const PooledAssetPtr& asset) override;
    void RequestSleep(bool detaching) override;
    void DestroyEffect() override { DespawnSelf(); }
    void DespawnSelf(float delay = 0) override;
    // Activates and returns the effect's movement of this type, which is created on first use.
    EffectMoveBase* AddAttachMovement(EffectMoveType type) override;
    void DetachMovement() override;
    // Sets the remaining lifetime. Values below 1 make it unlimited.
    void SetCurrentLifetime(int milliseconds) override;
    void TestInit();

    void OnRespawn() override { ResetMemberBeforeRespawn(); }
    void OnDespawn() override;

    BOOST_DESCRIBE_CLASS(EffectObject, (EffectObjectBase), (), (), ())

private:
    // seconds; a shorter remaining time counts as over, a shorter lifetime as unlimited
    static constexpr float LIFETIME_EPSILON = 0.01f;
    void CleanupAndReset() override;
    void StopWaiting();
    // Returns the seconds until the effect's lifetime is over; -1 if it is unlimited, empty if it is over already.
    std::optional<float> RemainingLifetime() const;
    void Place(PooledAsset& asset) const;
    void WakeupEffect(float particleLifetime);
    void RecycleResources();

    Ref<ParticleSystemController> m_ParSysCtrl;
    Tween m_DelayStart, m_DelayDestroy;
    double lifeStartTime = 0;
    float lifetime = -1;
    std::vector<Ref<EffectMoveBase>> m_AttachedMovement;
    Ref<EffectMoveBase> m_ActiveMovement;
    std::shared_ptr<EffectMovementEventHandler> m_MovementEventHandler;
};

}  // namespace client
