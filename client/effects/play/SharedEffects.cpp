#include "client/effects/play/SharedEffects.h"

#include "engine/core/Time.h"

namespace client {

using enum eEffectState;
constexpr int alwaysAnimate = 0, cullCompletely = 2;  // values of Animator::cullingMode

void RefHolderParticle::Awake() {
    RefHolder::Awake();
    m_Particle = GetComponent<ParticleSystemController>();
    if (m_Particle)
        m_Particle->SleepHandler = [this](ParticleSystemController&) {
            if (DestroyAfterSleep) return Destroy(sceneObject());
            m_IsAwaken = eSleeping;
            sceneObject().SetActive(false);
        };
    SetEnabled(false);
}

void RefHolderParticle::Wakeup(float lifeTime) {
    const eEffectState before = std::exchange(m_IsAwaken, eAwaken);
    if (before == eAwaken) return;
    SetEnabled(false);
    if (before == eSleeping) sceneObject().SetActive(true);
    if (before != eWaitingSleep && m_Particle) m_Particle->Wakeup(lifeTime, false);
}

void RefHolderParticle::Sleep() {
    if (m_IsAwaken != eAwaken) return;
    m_IsAwaken = eGoingtoSleep;
    SetEnabled(false);
    if (m_Particle) m_Particle->Sleep();
}

void RefHolderParticle::DelayGotoSleep(float delay) {
    if (m_IsAwaken != eAwaken) return;
    m_DelayGotoSleepTimePassed = 0;
    m_DelayGotoSleepTime = delay;
    m_IsAwaken = eWaitingSleep;
    SetEnabled(true);
}

void RefHolderParticle::Update() {
    if (m_IsAwaken != eWaitingSleep) return;
    m_DelayGotoSleepTimePassed += Time::delta();
    if (m_DelayGotoSleepTime >= m_DelayGotoSleepTimePassed) return;
    m_IsAwaken = eAwaken;
    Sleep();
}

// ---- SingletonEffectController

void SingletonEffectController::Awake() {
    m_Particle = GetComponent<ParticleSystemController>();
    if (m_Particle)
        m_Particle->SleepHandler = [this](ParticleSystemController&) {
            m_IsAwaken = eSleeping;
            Hide();
        };
    SetEnabled(false);
}

void SingletonEffectController::Wakeup() {
    const eEffectState before = std::exchange(m_IsAwaken, eAwaken);
    if (before == eAwaken) return;
    SetEnabled(false);
    if (before == eSleeping) sceneObject().SetActive(true);
    if (before != eWaitingSleep) Show();
}

void SingletonEffectController::ForceWakeup() {
    SetEnabled(false);
    m_IsAwaken = eAwaken;
    Show();
}

void SingletonEffectController::Sleep() {
    if (m_IsAwaken != eAwaken) return;
    m_IsAwaken = eGoingtoSleep;
    SetEnabled(false);
    if (m_Particle) m_Particle->Sleep();
}

void SingletonEffectController::DelayGotoSleep(float delay) {
    if (m_IsAwaken != eAwaken) return;
    DelayGotoSleepTimePassed = 0;
    DelayGotoSleepTime = delay;
    m_IsAwaken = eWaitingSleep;
    SetEnabled(true);
}

void SingletonEffectController::Update() {
    if (m_IsAwaken != eWaitingSleep) return;
    DelayGotoSleepTimePassed += Time::delta();
    if (DelayGotoSleepTime >= DelayGotoSleepTimePassed) return;
    m_IsAwaken = eAwaken;
    Sleep();
}

void SingletonEffectController::Show() {
    if (m_Particle) m_Particle->Wakeup(-1, true);
    for (const Ref<Renderer>& renderer : renderers)
        if (renderer) renderer->SetEnabled(true);
    for (const Ref<ParticleSystem>& system : particleSys)
        if (system) system->Play();
    for (const Ref<Animator>& animator : animators) {
        if (!animator) continue;
        animator->cullingMode = alwaysAnimate;
        animator->Play(animator->GetCurrentState(0).fullPathHash, 0);
        animator->Advance(0);
    }
}

void SingletonEffectController::Hide() {
    auto collect = [this]<class T>(std::vector<Ref<T>>& found) {
        found.clear();
        for (T* each : sceneObject().GetComponentsInChildren<T>()) found.push_back(each);
    };
    collect(renderers);
    collect(animators);
    collect(particleSys);
    for (const Ref<Renderer>& renderer : renderers) renderer->SetEnabled(false);
    for (const Ref<Animator>& animator : animators) animator->cullingMode = cullCompletely;
    for (const Ref<ParticleSystem>& system : particleSys) system->Stop();
}

}  // namespace client
