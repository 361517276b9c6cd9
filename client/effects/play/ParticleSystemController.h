// The component at the root of every effect template: starts the effect and decides how it ends. This class ends it
// immediately; derived classes (HowEffectsEnd.h) let it fade first.
#pragma once

#include "client/assets/pools/RendererGroup.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/effects/material/AddonBrisk.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/TrailRenderer.h"
#include "engine/tween/Tween.h"

namespace client {

class ParticleSystemController : public RendererGroupBehaviour {
public:
    // Called when the effect has finished. If it is empty, the EffectObjectBase among the parent objects is destroyed.
    std::function<void(ParticleSystemController&)> SleepHandler;
    bool HasTrailRenderer = false;
    float SleepDelay = 0.5f, StartDelay = 0;  // seconds
    ParticleScaling ScaleModelType = ParticleScaling::Local;
    std::vector<Ref<EM_AddonBriskBehaviour>> m_EMotionAddons;

    // Starts the effect. `particleLifetime` is in seconds; below 0.01 the effect plays until `Sleep` is called.
    void Wakeup(float particleLifetime, bool isRespawn);
    virtual void Sleep();
    void Kill();  // ends the effect and destroys its object; for effects that don't belong to a pool
    virtual void Pause() {}
    virtual void Resume() {}
    void PauseParticleSystems();
    void ResumeParticleSystems();

    void ResetSortInfo(const std::string& sortLayerName, int sortOrder, int layer);
    void ResetRendererSorting();
    void SetScaleMode();
    void EnableAddons(std::shared_ptr<IAddonEnableData> bindData);
    void DisableAddons();
    void SetSystemActive(bool active) { sceneObject().SetActive(active); }

    void OnCreateFromSpawnPool(PooledAsset& pa) override;
    void OnDespawnToSpawnPool() override;

    BOOST_DESCRIBE_CLASS(ParticleSystemController, (RendererGroupBehaviour),
                         (HasTrailRenderer, SleepDelay, StartDelay, ScaleModelType, m_EMotionAddons, Sleep, Kill), (),
                         ())

protected:
    enum class AwakeState : uint8_t { eNone, eAwake, eSleep };
    virtual void DOSleep() { DOSleepSelf(); }
    virtual void DOWakeup(bool isRespawn) { SetEnabled(true); }
    virtual void SetCurrentLifeTime(float time) {}
    void DOSleepSelf();
    // ends the effect after `SleepDelay` seconds, even if it is hidden by then; waking it or returning it to its pool
    // cancels this
    void SleepLater();
    void StayAwake() { std::exchange(m_DelaySleep, {}).Kill(); }

    AwakeState m_HasAwake = AwakeState::eNone;

private:
    Tween m_DelaySleep;
    std::vector<Ref<StateMachineBehaviourEventReceiver>> m_StateMachineBehaviourEventReceiver;
    std::vector<Ref<TrailRenderer>> m_TrailRenderers;
    std::string m_SortingLayerName;
    int m_SortingOrder = 0, m_Layer = -1;
    bool m_ResetSort = false, m_RuntimePauseParticleSystems = false;
};

}  // namespace client
