// Warnings on the ground: how they are placed, animated and ended.
#include "client/effects/play/EffectAlarmRegion.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/GameEffectMgr.h"

namespace client {

void EffectAlarmRegion::Awake() {
    EffectObjectBase::Awake();
    AlarmID = ++sAlarmID;
    s_ActiveEffect.push_back(this);
}

void EffectAlarmRegion::SetSpeedValue(float speed) {
    m_SpeedValue = speed;
    for (const Ref<Animator>& animator : m_Animators)
        if (animator) animator->speed = speed;
}

void EffectAlarmRegion::SpawnAssetFinish(int, const PooledAssetPtr& asset) {
    asset->transform().SetParent(&transform(), Placement::Local);
    asset->transform().SetLocalScale(Vec3::one);
    m_PooledAsset = asset;
    for (Animator* animator : asset->gameObject().GetComponentsInChildren<Animator>()) m_Animators.push_back(animator);
    SetSpeedValue(m_SpeedValue);
}

// Fits the warning to the ground in every frame, since its creator may still move or turn it.
void EffectAlarmRegion::LateUpdate() {
    if (m_PooledAsset) ground_.Lay(sceneObject(), GameEffectMgr::AlarmYOffset);
}
void EffectAlarmRegion::CleanupAndReset() {
    ground_.GiveBack();
    EffectObjectBase::CleanupAndReset();
}

void EffectAlarmRegion::RequestSleepDelay(float seconds, bool detaching) {
    if (!m_IsAwaken || m_IsDead || !m_DelaySleepCoroutine.isDone()) return;
    if (detaching) EffectSystemLocator::effectManager->Detaching(transform());
    m_DelaySleepCoroutine = RunSequence(SleepLater(this, seconds));
}
Sequence EffectAlarmRegion::SleepLater(Ref<EffectAlarmRegion> self, float seconds) {
    co_await Seconds(seconds);
    if (!self) co_return;
    self->m_DelaySleepCoroutine = {};
    self->RequestSleep(false);
}

void EffectAlarmRegion::RequestSleep(bool) {
    if (m_IsDead) return;
    RemoveActiveAlarm();
    DestroyEffect();
}

EffectAlarmRegion* EffectAlarmRegion::FindActiveAlarm(uint32_t alarmID) {
    for (EffectAlarmRegion* area : s_ActiveEffect)
        if (area->AlarmID == alarmID) return area;
    return nullptr;
}
void EffectAlarmRegion::HideAllOf(int64_t caster) {
    for (EffectAlarmRegion* area : std::vector(s_ActiveEffect))
        if (area->caster == caster) area->RequestSleep(false);
}
void EffectAlarmRegion::RemoveActiveAlarm() {
    if (std::erase(s_ActiveEffect, this)) AlarmID = 0;
}

void EffectAlarmRegion::OnDestroy() {
    RemoveActiveAlarm();
    std::exchange(m_DelaySleepCoroutine, {}).Stop();
    EffectObjectBase::OnDestroy();
}

}  // namespace client
