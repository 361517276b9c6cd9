#include "client/effects/play/EffectObject.h"

#include "client/effects/flight/EffectMoveBase.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/ParticleSystemController.h"
#include "engine/core/Time.h"

namespace client {

void EffectMovementEventHandler::OnMovementEnd(const Vec3&) {
    if (m_Owner) m_Owner->RequestSleep(true);
}
void EffectMovementEventHandler::Register(EffectMoveBase& movement) {
    if (movement.HasCollisionEvent()) movement.onCollision = [this](const Vec3& pos) { OnMovementEnd(pos); };
    if (movement.HasTimeoutEvent()) movement.onTimeout = [this](const Vec3& pos) { OnMovementEnd(pos); };
}

EffectMovementEventHandler& EffectObject::movementEventHandler() {
    if (!m_MovementEventHandler) m_MovementEventHandler = EffectSystemLocator::world->CreateMovementEventHandler(*this);
    if (!m_MovementEventHandler) m_MovementEventHandler = std::make_shared<EffectMovementEventHandler>(this);
    return *m_MovementEventHandler;
}

// ---- lifetime

void EffectObject::SetCurrentLifetime(int milliseconds) {
    std::exchange(m_DelayDestroy, {}).Kill();
    lifetime = milliseconds < 1 ? -1 : float(milliseconds) * 0.001f;
    lifeStartTime = Time::exactTime();
    if (lifetime > 0)
        m_DelayDestroy = Tweens::DelayedCall(lifetime, [self = Ref(this)] {
            if (self) self->DestroyEffect();
        });
}

std::optional<float> EffectObject::RemainingLifetime() const {
    if (lifetime < LIFETIME_EPSILON) return -1.0f;
    const float left = lifetime - float(Time::exactTime() - lifeStartTime);
    return left > LIFETIME_EPSILON ? std::optional(left) : std::nullopt;
}

// ---- the loaded asset

void EffectObject::SpawnAssetFinish(int handle, const PooledAssetPtr& asset) {
    if (m_IsDead) return asset->Despawn();
    m_PooledAsset = asset;
    m_ParSysCtrl = asset->gameObject().GetComponent<ParticleSystemController>();
    const std::optional<float> left = RemainingLifetime();
    if (!m_ParSysCtrl || !left) return DestroyEffect();
    m_HasRenderObject = true;
    const bool loops = particleLifeEndEventType == LifeTimeType::Loop;
    m_ParSysCtrl->SleepHandler = nullptr;
    if (!loops) m_ParSysCtrl->SleepHandler = [this](ParticleSystemController&) { DestroyEffect(); };

    Place(*asset);
    if (m_ResetSort)
        m_ParSysCtrl->ResetSortInfo(m_SortLayerName, m_SortOrder, renderLayer);
    else
        m_ParSysCtrl->SetRendererLayer(renderLayer);
    m_ParSysCtrl->ResetRendererSorting();
    if (auto data = std::exchange(addonData, nullptr)) m_ParSysCtrl->EnableAddons(std::move(data));
    const std::shared_ptr<EffectPtr> life = ThisWeakPtr();
    WakeupEffect(loops ? -1 : *left);
    if (!life->IsVaild()) return;  // the effect ended during this call
    if (auto loaded = std::exchange(onAssetLoadFinishAction, nullptr)) loaded(m_ParSysCtrl->sceneObject());
}

// Passes the model to the effect's addons: at once if the effect's asset is loaded, otherwise as soon as it is.
void EffectObject::SetAddonData(std::shared_ptr<IAddonEnableData> data) {
    if (hasRenderObject() && m_ParSysCtrl)
        m_ParSysCtrl->EnableAddons(std::move(data));
    else
        EffectObjectBase::SetAddonData(std::move(data));
}

void EffectObject::Place(PooledAsset& asset) const {
    asset.transform().SetParent(&transform(), Placement::Local);
    if (!effectInfo) return;
    auto vector = [](const SharedList<float>& values) { return Vec3{values[0], values[1], values[2]}; };
    if (effectInfo->localPosition.size() >= 3) asset.transform().SetLocalPosition(vector(effectInfo->localPosition));
    if (effectInfo->localRotation.size() >= 3) asset.transform().SetLocalEulerAngles(vector(effectInfo->localRotation));
}

void EffectObject::WakeupEffect(float particleLifetime) {
    if (!(m_ParSysCtrl->StartDelay > 0)) return m_ParSysCtrl->Wakeup(particleLifetime, false);
    m_ParSysCtrl->SetSystemActive(false);
    m_DelayStart = Tweens::DelayedCall(m_ParSysCtrl->StartDelay, [self = Ref(this), particleLifetime] {
        if (self && self->m_ParSysCtrl) self->m_ParSysCtrl->Wakeup(particleLifetime, false);
    });
}

// ---- ending and pausing the effect

void EffectObject::StopWaiting() {
    std::exchange(m_DelayStart, {}).Kill();
    std::exchange(m_DelayDestroy, {}).Kill();
}

void EffectObject::RequestSleep(bool detaching) {
    if (!m_IsAwaken || m_IsDead) return;
    StopWaiting();
    onAssetLoadFinishAction = nullptr;
    userID.clear();
    m_IsAwaken = m_ResetSort = false;
    const bool isSeen = sceneObject().activeInHierarchy();
    if (detaching) EffectSystemLocator::effectManager->Detaching(transform());
    // An inactive effect isn't updated and would never finish fading out, so it is destroyed at once.
    if (!std::exchange(m_HasRenderObject, false) || !m_ParSysCtrl || !isSeen) return DestroyEffect();
    if (particleLifeEndEventType == LifeTimeType::Loop)
        m_ParSysCtrl->SleepHandler = [this](ParticleSystemController&) { DestroyEffect(); };
    m_ParSysCtrl->Sleep();
}

void EffectObject::CleanupAndReset() {
    StopWaiting();
    EffectObjectBase::CleanupAndReset();
}

void EffectObject::RecycleResources() {
    m_HasRenderObject = false;
    m_ParSysCtrl = nullptr;
    if (PooledAssetPtr asset = std::exchange(m_PooledAsset, nullptr)) asset->Despawn();
}

void EffectObject::DespawnSelf(float delay) {
    if (delay > 0)
        throw NotImplemented("an effect can't despawn with a delay; use GameEffectMgr::StopEffect(handle, delay)");
    if (m_IsDead) return;
    CleanupAndReset();
    RecycleResources();
    TransformPool* pool =
        poolID == PoolDefines::PoolID_None ? nullptr : EffectSystemLocator::world->GetEffectObjectPool();
    if (pool) return pool->Despawn(*this);
    OnDespawn();
    Destroy(sceneObject());
}

void EffectObject::OnDespawn() {
    m_Handle = -1;
    DetachMovement();
}

void EffectObject::Pause() {
    if (m_HasRenderObject && m_ParSysCtrl) m_ParSysCtrl->Pause();
}
void EffectObject::Resume() {
    if (m_HasRenderObject && m_ParSysCtrl) m_ParSysCtrl->Resume();
}
void EffectObject::TestInit() {
    m_ParSysCtrl = sceneObject().GetComponentInChildren<ParticleSystemController>();
}

// ---- movement

EffectMoveBase* EffectObject::AddAttachMovement(EffectMoveType type) {
    if (m_ActiveMovement && m_ActiveMovement->ActionType() != type) DetachMovement();
    for (const Ref<EffectMoveBase>& each : m_AttachedMovement) {
        if (!each || each->ActionType() != type) continue;
        m_ActiveMovement = each;
        each->EnableGameComponent();
        return each.get();
    }
    EffectMoveBase* made = EffectMoveBase::AddTo(sceneObject(), type);
    if (!made) return nullptr;
    made->AwakeGameComponent();
    m_AttachedMovement.push_back(made);
    m_ActiveMovement = made;
    return made;
}

// Ends the movement. Its handler, which shows an effect where a movement ends, is detached first, because an
// interrupted movement must not show that effect.
void EffectObject::DetachMovement() {
    const auto handler = std::exchange(m_MovementEventHandler, nullptr);
    if (handler) handler->OnDetach();
    if (const auto movement = std::exchange(m_ActiveMovement, nullptr)) movement->DisableGameComponent();
}

}  // namespace client
