/*
 * Gives effects their different endings by overriding the wake and sleep hooks of
 * ParticleSystemController. Sleep leads to DOSleep, which ends an inactive object at once through
 * DOSleepSelf and lets an active one finish its fade-out through SleepLater. The lifetime
 * controller counts time in Update and calls Sleep itself; the loop, arrow and fader controllers
 * inherit this and add their own steps around the base calls. The level-of-detail component stands
 * apart: it follows an event and switches parts on and off.
 */
#include "client/effects/play/HowEffectsEnd.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "engine/core/Time.h"

namespace client {

// ---- ParticleSystemAnimatorController: plays the animator's leave animation

void ParticleSystemAnimatorController::Awake() {
    m_Animator = GetComponent<Animator>();
}
void ParticleSystemAnimatorController::DOWakeup(bool) {
    SetEnabled(true);
    StayAwake();
    if (!m_Animator) return;
    // DOSleep left this flag set, so a reused object would otherwise go straight into its leave
    // animation again.
    m_Animator->SetBool("bLeave", false);
    m_Animator->Play("enter", 0);
}
void ParticleSystemAnimatorController::DOSleep() {
    if (!activeAndEnabled()) return DOSleepSelf();
    SleepLater();
    if (m_Animator) m_Animator->SetBool("bLeave", true);
}

// ---- ParticleSystemLifeController: ends the effect after its lifetime

void ParticleSystemLifeController::Sleep() {
    // Forgets the lifetime, so that the next run starts with the one that Wakeup passes. Wakeup
    // sets it before it calls DOWakeup, which therefore must not reset it.
    m_Lifetime = UNSET_LIFETIME;
    ParticleSystemController::Sleep();
}
void ParticleSystemLifeController::DOWakeup(bool) {
    m_LifetimePassed = 0;
    SetEnabled(true);
}
void ParticleSystemLifeController::Update() {
    // Lifetimes below 0.01, including 0 and UNSET_LIFETIME, mean no limit. With a lifetime of 2
    // and steps of 0.5, the fourth step reaches 2 but doesn't exceed it, so the fifth ends the
    // effect.
    if (m_Lifetime < 0.01f || m_HasAwake != AwakeState::eAwake) return;
    m_LifetimePassed += Time::delta();
    if (m_Lifetime < m_LifetimePassed) Sleep();
}

// ---- ParticleSystemLoopController: ends the effect after a delay

void ParticleSystemLoopController::DOWakeup(bool) {
    if (!sceneObject().activeSelf()) return LogWarning("DoWakeup should be called when activeSelf == true");
    m_LifetimePassed = 0;
    SetEnabled(true);
    StayAwake();
}
void ParticleSystemLoopController::DOSleep() {
    activeAndEnabled() ? SleepLater() : DOSleepSelf();
}

// ---- ParticleSystemArrowController: hides the arrow, then ends the effect

void ParticleSystemArrowController::DOWakeup(bool isRespawn) {
    ParticleSystemLoopController::DOWakeup(isRespawn);
    // A hide still pending from the last sleep would otherwise remove the arrow in the middle of
    // the new run.
    std::exchange(m_DelayHideArrow, {}).Kill();
    if (mArrow) mArrow->SetActive(true);
}
void ParticleSystemArrowController::DOSleep() {
    ParticleSystemLoopController::DOSleep();
    if (!mArrow) return;
    // If the base call has just ended the effect, the component is no longer active and the arrow
    // is hidden at once. The delayed call holds the arrow and not the controller, so it doesn't
    // depend on the controller's life.
    if (mDelayHideArrowTime > 0 && activeAndEnabled())
        m_DelayHideArrow = Tweens::DelayedCall(mDelayHideArrowTime, [arrow = mArrow] {
            if (arrow) arrow->SetActive(false);
        });
    else
        mArrow->SetActive(false);
}

// ---- ParticleSystemLifeFader: looping particles die out

void ParticleSystemLifeFader::DOWakeup(bool isRespawn) {
    ParticleSystemLoopController::DOWakeup(isRespawn);
    Resume();
}
void ParticleSystemLifeFader::DOSleep() {
    ParticleSystemLoopController::DOSleep();
    Pause();
}
void ParticleSystemLifeFader::Pause() {
    for (const Ref<ParticleSystem>& system : StopEmission)
        if (system) system->emission = system->looping = false;
}
void ParticleSystemLifeFader::Resume() {
    for (const Ref<ParticleSystem>& system : StopEmission) {
        if (!system) continue;
        system->emission = system->looping = true;
        // Setting the flags alone doesn't restart a system whose particles have already run out.
        system->Play();
    }
}
// Must run while the systems still loop: after Pause their `looping` is false and none would be
// found. If the object has a particle system of its own, its children aren't searched.
void ParticleSystemLifeFader::AutoFetchFadeout() {
    auto take = [this](const std::vector<ParticleSystem*>& systems) {
        for (ParticleSystem* system : systems)
            if (system && system->looping) StopEmission.push_back(system);
    };
    StopEmission.clear();
    if (ParticleSystem* own = GetComponent<ParticleSystem>())
        take({own});
    else
        take(sceneObject().GetComponentsInChildren<ParticleSystem>());
}

// ---- ParticleSystemControllerLOD

void ParticleSystemControllerLOD::OnEnable() {
    EffectSystemLocator::onEffectLODChanged.AddUnique({this, &ParticleSystemControllerLOD::ChangeLODSetting});
    // Catches up with changes of the level that happened while the component was disabled and not
    // listening.
    ChangeLODSetting(EffectSystemLocator::globalEffectLOD(), EffectSystemLocator::maxGlobalEffectLOD());
}
void ParticleSystemControllerLOD::OnDisable() {
    EffectSystemLocator::onEffectLODChanged.Remove({this, &ParticleSystemControllerLOD::ChangeLODSetting});
}

// An index outside the list, such as 3 with three groups, chooses no group and hides all listed
// parts.
void ParticleSystemControllerLOD::ChangeLODSetting(int lodindex, int) {
    // Parts of the chosen level stay active, even if other levels contain them, too.
    const LODGroup* chosen =
        lodindex >= 0 && lodindex < int(m_LODGroup.size()) ? &m_LODGroup[size_t(lodindex)] : nullptr;
    auto isChosen = [&](const SceneObject& part) {
        return chosen && std::any_of(chosen->gameObjects.begin(), chosen->gameObjects.end(),
                                     [&](const Ref<SceneObject>& each) { return each.get() == &part; });
    };
    for (const LODGroup& group : m_LODGroup)
        for (const Ref<SceneObject>& part : group.gameObjects)
            if (part) part->SetActive(isChosen(*part));
}

}  // namespace client
