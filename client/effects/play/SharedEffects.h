// Effects that exist once and are shown again and again: the marker at the local player's destination, the ring around
// the target.
//
//     marker->Wakeup(-1);
//     marker->DelayGotoSleep(0.2f);       // a Wakeup until then cancels this
#pragma once

#include "client/common/components/RefBrisk.h"
#include "client/effects/play/ParticleSystemController.h"
#include "engine/animation/Animator.h"

namespace client {

enum class eEffectState : int32_t { eAwaken = 0, eWaitingSleep = 1, eGoingtoSleep = 2, eSleeping = 3 };

class RefHolderParticle : public RefHolder {
public:
    bool DestroyAfterSleep = false;

    void Wakeup(float lifeTime);
    void Sleep();
    void DelayGotoSleep(float delay);
    eEffectState state() const { return m_IsAwaken; }

    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(RefHolderParticle, (RefHolder), (DestroyAfterSleep, Wakeup, Sleep, DelayGotoSleep), (), ())

private:
    Ref<ParticleSystemController> m_Particle;
    eEffectState m_IsAwaken = eEffectState::eAwaken;
    float m_DelayGotoSleepTime = 0, m_DelayGotoSleepTimePassed = 0;
};

// A shared effect that is hidden by switching off its renderers, while its object stays active.
class SingletonEffectController : public Component, public IPooledAssetSpawnPoolEventListener {
public:
    void Wakeup();
    void ForceWakeup();
    void Sleep();
    void DelayGotoSleep(float delay);
    eEffectState state() const { return m_IsAwaken; }

    void OnRespawnFromSpawnPool() override { Wakeup(); }
    void OnDespawnToSpawnPool() override { Sleep(); }
    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(SingletonEffectController, (Component), (Wakeup, ForceWakeup, Sleep, DelayGotoSleep), (), ())

private:
    void Show();
    void Hide();

    Ref<ParticleSystemController> m_Particle;
    eEffectState m_IsAwaken = eEffectState::eAwaken;
    float DelayGotoSleepTime = 0, DelayGotoSleepTimePassed = 0;
    std::vector<Ref<Animator>> animators;
    std::vector<Ref<Renderer>> renderers;
    std::vector<Ref<ParticleSystem>> particleSys;
};

}  // namespace client
