/*
 * Runs the life of an effect from waking to its return to the pool or its destruction. Wakeup and
 * Sleep keep the state in `m_HasAwake` and call the hooks DOWakeup and DOSleep, which subclasses
 * override. An ending finally arrives at DOSleepSelf, directly or after `SleepDelay` through
 * SleepLater. The remaining methods prepare pooled objects and pass settings on to renderers,
 * particle systems and addons.
 */
#include "client/effects/play/ParticleSystemController.h"

#include "client/common/ComponentsBelow.h"
#include "client/effects/play/EffectObjectBase.h"

namespace client {

// A respawn may wake an effect that is already awake. The object is activated and its lifetime set
// before DOWakeup, because overrides rely on both.
void ParticleSystemController::Wakeup(float particleLifetime, bool isRespawn) {
    if (m_HasAwake == AwakeState::eAwake && !isRespawn) return LogWarning("{} has already awaken", name());
    m_HasAwake = AwakeState::eAwake;
    sceneObject().SetActive(true);
    SetCurrentLifeTime(particleLifetime);
    DOWakeup(isRespawn);
}

void ParticleSystemController::Sleep() {
    // The state changes before DOSleep runs, so a second Sleep, even one made from within it, does
    // nothing.
    if (std::exchange(m_HasAwake, AwakeState::eSleep) != AwakeState::eSleep) DOSleep();
}

// The first owner found ends the effect: the handler, then an effect object on this object or
// above it, then the pool. Only an object without any of them is destroyed here.
void ParticleSystemController::DOSleepSelf() {
    SetEnabled(false);
    if (SleepHandler) {
        const auto handler = SleepHandler;  // a copy: the handler may clear the member
        return handler(*this);
    }
    if (EffectObjectBase* effect = sceneObject().GetComponentInParent<EffectObjectBase>())
        return effect->DestroyEffect();
    if (const PooledAssetPtr pooled = pooledAsset) return pooled->Despawn();
    Destroy(sceneObject());
}

void ParticleSystemController::SleepLater() {
    StayAwake();
    // The object may be destroyed during the delay; `self` is then null and the call does nothing.
    m_DelaySleep = Tweens::DelayedCall(SleepDelay, [self = Ref(this)] {
        if (self) self->DOSleepSelf();
    });
}

void ParticleSystemController::Kill() {
    // Detached first, so that the fade-out survives the destruction of the former parent.
    transform().SetParent(nullptr);
    if (!(SleepDelay > 0)) return Destroy(sceneObject());
    // Calls the hook directly instead of Sleep, so the fade-out starts even if the state is
    // already asleep.
    DOSleep();
    Destroy(sceneObject(), SleepDelay);
}

// ---- pooling

void ParticleSystemController::OnCreateFromSpawnPool(PooledAsset&) {
    if (HasTrailRenderer)
        for (TrailRenderer* trail : sceneObject().GetComponentsInChildren<TrailRenderer>(true))
            m_TrailRenderers.push_back(trail);
    ForEachBelow<StateMachineBehaviourEventReceiver>(
        sceneObject(), [this](auto& each) { m_StateMachineBehaviourEventReceiver.emplace_back(&each); }, true);
    if (!rendererGroup()) CacheRenderers();
    for (const auto& each : m_StateMachineBehaviourEventReceiver)
        if (each) each->OnCreate();
}
// Ends the effect's addons, which may have changed the model on which it was played.
void ParticleSystemController::OnDespawnToSpawnPool() {
    RendererGroupBehaviour::OnDespawnToSpawnPool();
    DisableAddons();
}

// ---- settings

void ParticleSystemController::ResetSortInfo(const std::string& sortLayerName, int sortOrder, int layer) {
    // Only stores the values; the renderers change when ResetRendererSorting runs.
    m_SortingLayerName = sortLayerName;
    m_SortingOrder = sortOrder;
    m_Layer = layer;
    m_ResetSort = true;
}
void ParticleSystemController::ResetRendererSorting() {
    // Renderers at orders 1 and 3 become 11 and 13 with `m_SortingOrder` 10. The sum starts from
    // the current order, so each further call adds 10 again.
    if (!m_ResetSort) return;
    SetRendererProperty([this](Renderer& renderer) {
        renderer.SetSortingLayerName(m_SortingLayerName);
        // added, so that the parts of the effect keep their order
        renderer.SetSortingOrder(renderer.sortingOrder() + m_SortingOrder);
        // A layer of 0 or less leaves the object's own layer as it is.
        if (m_Layer > 0) renderer.sceneObject().SetLayer(m_Layer);
    });
}

void ParticleSystemController::SetScaleMode() {
    for (ParticleSystem* system : sceneObject().GetComponentsInChildren<ParticleSystem>(true))
        system->scalingMode = ScaleModelType;
}

void ParticleSystemController::PauseParticleSystems() {
    // Repeated calls have no effect until ResumeParticleSystems clears the flag. The loop visits
    // the children itself, hence Pause(false).
    if (std::exchange(m_RuntimePauseParticleSystems, true)) return;
    for (ParticleSystem* system : sceneObject().GetComponentsInChildren<ParticleSystem>(true))
        if (!system->isPaused()) system->Pause(false);
}
void ParticleSystemController::ResumeParticleSystems() {
    if (!std::exchange(m_RuntimePauseParticleSystems, false)) return;
    // Systems that have stopped aren't paused, so they don't start again here.
    for (ParticleSystem* system : sceneObject().GetComponentsInChildren<ParticleSystem>(true))
        if (system->isPaused()) system->Play(false);
}

// The addons share one `bindData`, so a change made by one is seen by the others.
void ParticleSystemController::EnableAddons(std::shared_ptr<IAddonEnableData> bindData) {
    for (const Ref<EM_AddonBriskBehaviour>& addon : m_EMotionAddons)
        if (addon) addon->EnableAddon(bindData);
}
void ParticleSystemController::DisableAddons() {
    for (const Ref<EM_AddonBriskBehaviour>& addon : m_EMotionAddons)
        if (addon) addon->DisableAddon();
}

}  // namespace client
