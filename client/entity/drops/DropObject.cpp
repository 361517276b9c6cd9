#include "client/entity/drops/DropObject.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

// ---- properties

void DropObjectBase::InitProperty() {
    Creature::InitProperty();
    if (DropObjectInterface::enableDropObjectRandomRotation) SetDir(float(Random::Shared().Range(0, 360)));
    const entity_attr& record = *EntityAttr();
    int item = 0;
    m_IsMoneyDrop = CommonConfigModel::GetDropAwardItemId(record.drop_award_type(), record.drop_award_id(), item);
    m_ItemLookup = CommonConfigModel::GetItemLookup(item);
    if (m_ItemLookup) {
        dropType = m_ItemLookup->dropType;
        dropColor = m_IsMoneyDrop ? CommonConfigModel::GetDropMoneyColor(record.drop_award_id()) : m_ItemLookup->color;
    }
    m_OutfitConfig = CommonConfigModel::GetDropOutfitConfig(dropType, dropColor);
    if (!m_OutfitConfig)
        LogError("unable to find drop_award_type={} drop_award_id={} itemId={} color={}", record.drop_award_type(),
                 record.drop_award_id(), item, dropColor);
}

// A drop doesn't move, so its component is disabled and gets no updates. Changes of its visibility are applied at once
// instead.
void DropObjectBase::InitFinish() {
    Creature::InitFinish();
    SetEnabled(false);
    // applies earlier changes of the visibility
    if (auto* shown = FindModule<VisiblityModule>()) shown->OnLateUpdate();
}
void DropObjectBase::OnRespawn() {
    SetEnabled(true);
    Creature::OnRespawn();
}

// ---- delayed steps

// Calls `step` after `seconds`, unless the drop has been destroyed. The sequence doesn't belong to the component,
// because the component is disabled.
void DropObjectBase::Later(float seconds, std::function<void()> step) {
    std::erase_if(waiting_, [](const SequenceHandle& each) { return each.isDone(); });
    waiting_.push_back(RunSequence(RunLater(this, seconds, std::move(step))));
}
Sequence DropObjectBase::RunLater(Ref<DropObjectBase> self, float seconds, std::function<void()> step) {
    co_await Seconds(seconds);
    if (self) step();
}

// ---- removal

void DropObjectBase::EndEffects(bool fading) {
    IEffectManager& effects = *EffectSystemLocator::effectManager;
    for (int* effect : {&m_BodyEffectHandle, &m_QualityEffectHandle})
        if (const int handle = std::exchange(*effect, 0); handle != 0)
            fading ? effects.SleepEffect(handle, *EntityManager::Root()) : effects.StopEffect(handle);
}

bool DropObjectBase::CommandDead(bool, int, int64_t) {
    EndEffects(EntityManager::Root() && ModelRoot()->sceneObject().activeInHierarchy());
    return true;
}

void DropObjectBase::DespawnSelf_Impl(float delay) {
    EndEffects(false);
    for (const SequenceHandle& each : std::exchange(waiting_, {})) each.Stop();
    Creature::DespawnSelf_Impl(delay);
}

// ---- DropObject

void DropObject::InitProperty() {
    DropObjectBase::InitProperty();
    InitPickupProperty();
}

void DropObject::OnInitVisible() {
    if (!m_OutfitConfig) return;
    m_InteractableDelay = float(m_OutfitConfig->displayTime) * EntityDefines::MSEC_TO_SEC;
    if (JoinMonsterGroup()) return;
    TemporaryDisableSelection(m_InteractableDelay);
    DoVisible(false);
}

void DropObject::DoVisible(bool isDelay) {
    DropObjectBase::DoVisible(isDelay);
    m_DropTime = Time::exactUnscaledTime();
}

}  // namespace client
