#include "client/entity/stateeffects/StateEffectManager.h"

#include "client/actor/model/Actor.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/stateeffects/StateEffects.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/core/Lists.h"

namespace client {

// ---- slots

StateEffectPtr StateEffectManager::FindSlot(const Effects& effects, int slot) {
    for (const StateEffectPtr& each : effects)
        if (each->slotID() == slot) return each;
    return nullptr;
}
bool StateEffectManager::Holds(const StateEffectPtr& effect) const {
    return std::find(m_StateEffectMutexList.begin(), m_StateEffectMutexList.end(), effect) !=
           m_StateEffectMutexList.end();
}
void StateEffectManager::End(const Effects& effects, bool exit) {
    for (const StateEffectPtr& each : effects) each->DOStop(exit);
}

// The new effect takes the slot before the old one stops, so that the old one doesn't restore what the new one changes.
void StateEffectManager::EnableState(StateEffectPtr effect) {
    const Effects before = Take(effect->slotID());
    m_StateEffectMutexList.push_back(effect);
    End(before, false);
    if (Holds(effect)) effect->DOStart(m_Creature);
}

bool StateEffectManager::Free(const StateEffectPtr& effect) {
    if (!std::erase(m_StateEffectMutexList, effect)) return false;
    // After a fade, the material of a buff returns. A material that a script removes doesn't return at once.
    if (effect->slotID() == eMaterial && !CreatureBuffs::GetBuff(m_Creature, effect->buffHandle))
        m_FreedSlots.insert(eMaterial);
    return true;
}

// Empties the slot. Returns the effect that occupied it, or else those that have left it and are still ending.
StateEffectManager::Effects StateEffectManager::Take(int slot) {
    if (const StateEffectPtr effect = FindSlot(slot)) {
        Free(effect);
        return {effect};
    }
    Effects ending;
    std::erase_if(m_ExitUpdateList, [&](const StateEffectPtr& each) {
        if (each->slotID() != slot) return false;
        ending.push_back(each);
        return true;
    });
    return ending;
}

void StateEffectManager::DisableState(int slot, bool replace) {
    const StateEffectPtr effect = FindSlot(slot);
    const Effects taken = Take(slot);
    if (effect && !replace && effect->OnExitBegin() == UpdateStatus::Running)
        m_ExitUpdateList.push_back(effect);
    else
        End(taken, false);
}

void StateEffectManager::DisableEffect(int slotID, int) {
    DisableState(slotID, false);
    for (const auto& each : AllBuffs()) m_RemovedEffects.emplace(each->buff_handle, slotID);
}

void StateEffectManager::OnUpdate() {
    // Walks a copy, because an effect may end others and itself.
    Effects ended;
    for (const StateEffectPtr& each : Effects(m_StateEffectMutexList))
        if (each->needUpdate() && Holds(each) && each->OnUpdate() == StateUpdateFlag::eDeleteSelf && Free(each))
            ended.push_back(each);
    for (const StateEffectPtr& each : Effects(m_ExitUpdateList))
        if (each->OnExitUpdate() == UpdateStatus::Finish && std::erase(m_ExitUpdateList, each)) ended.push_back(each);
    End(ended, false);
    const bool all = std::exchange(m_RebuildEffectStateDirtyFlag, false);
    const std::set<int> freed = std::exchange(m_FreedSlots, {});
    if (all || !freed.empty()) Rebuild([&](int slot) { return all || freed.contains(slot); });
}

void StateEffectManager::OnRecycle() {
    m_RebuildEffectStateDirtyFlag = m_LooksDirtyFlag = false;
    m_PlayedOnOldModel.clear();
    m_EndedByStealth.clear();
    m_RemovedEffects.clear();
    StopAllEffect(true);
    ClearConstantEffect();
}

// ---- buffs

void StateEffectManager::EndLayers(int configid, int count) {
    if (const auto* buffs = m_Creature.NetBufferInfo())  // the same buff from another caster may have more layers
        for (const auto& each : *buffs)
            if (each->id == configid) count = std::max(count, each->attachmentCount);
    for (int i = count;; ++i) {
        const int slot = GetBulleSlotID(i, configid);
        const StateEffectPtr layer = FindSlot(slot);
        // The slot numbers of different buffs overlap, so this slot may belong to another buff. Then all layers of this
        // one have ended.
        if (!layer || !layer->buffConfig || layer->buffConfig->id != configid) return;
        DisableState(slot, false);
    }
}
std::string StateEffectManager::GetAttachmentGuid(const std::string& effectguiid) {
    for (const StateEffectPtr& each : m_StateEffectMutexList) {
        auto* shown = each->slotID() >= eLayerEffect ? dynamic_cast<StateEffectPlayEffect*>(each.get()) : nullptr;
        if (shown && shown->effectGUID.find(effectguiid) != std::string::npos)
            return std::exchange(shown->effectGUID, "");
    }
    return "";
}
void StateEffectManager::GiveAway(const EffectObjectBase& effect) {
    for (const StateEffectPtr& each : m_StateEffectMutexList)
        if (auto* shown = dynamic_cast<StateEffectPlayEffect*>(each.get())) shown->GiveAway(effect);
}

void StateEffectManager::OnModelGoes() {
    AttachConstantEffects(true);
    for (const StateEffectPtr& each : m_StateEffectMutexList)
        if (each->isPlaying()) m_PlayedOnOldModel.push_back(each);
    RebuildEffectState();
}
void StateEffectManager::OnModelChanged() {
    m_LooksDirtyFlag = true;
    RebuildEffectState();
}

void StateEffectManager::OnSkeletonChanged() {
    AttachConstantEffects(true);
    for (const StateEffectPtr& each : Effects(m_StateEffectMutexList))
        if (each->isStarted()) each->OnSkeletonChanged();
}

void StateEffectManager::FitToModel() {
    for (const StateEffectPtr& each : std::exchange(m_PlayedOnOldModel, {}))
        if (Holds(each) && !each->isPlaying()) DisableState(each->slotID(), true);
    const bool looksToo = std::exchange(m_LooksDirtyFlag, false);
    for (const StateEffectPtr& each : Effects(m_StateEffectMutexList)) {
        each->FindPlace();
        if (!looksToo || !each->isLook()) continue;
        each->DOStop(false);
        each->DOStart(m_Creature);
    }
}

void StateEffectManager::AddConstantEffect(int64_t handle, const buffconfig& config) {
    if (config.constantEffect == 0) return;
    for (const auto& each : m_ConstantEffects)
        if (each->handle == handle) return;
    m_ConstantEffects.push_back(std::make_unique<ConstantEffect>(m_Creature, handle, config));
}
void StateEffectManager::RemoveConstantEffect(int64_t handle) {
    std::erase_if(m_ConstantEffects, [=](const auto& each) { return each->handle == handle; });
}
void StateEffectManager::AttachConstantEffects(bool isVisible) {
    for (const auto& each : m_ConstantEffects) each->Attach(m_Creature, isVisible);
}
void StateEffectManager::OnVisible() {
    // If the model is still loading, OnModelChanged starts the effects.
    if (m_Creature.hasActor() && m_Creature.actor()->IsBodyReady()) RebuildEffectState();
    AttachConstantEffects(true);
}
void StateEffectManager::OnInVisible() {
    // The end of stealth makes the creature visible again. The others would begin anew, before the player's eyes, whenever
    // the camera turns back to the creature: a giant would be small, and grow.
    constexpr int lasting[] = {eSlealth, eScaler, eTransform, eReplaceAnimation};
    StopEffectWithCondition([&](const StateEffectBase& each) { return !Contains(lasting, each.slotID()); });
    AttachConstantEffects(false);
}

void StateEffectManager::EnableEffect(int slotID, int ID, const std::string& hpname) {
    auto effect = StateEffectBase::AllocEffectState<StateEffectPlayEffect>();
    effect->mSlotID = slotID;
    effect->effectID = ID;
    effect->HPName = hpname;
    EnableState(std::move(effect));
}

// ---- ending effects

void StateEffectManager::StopAllEffect(bool exit) {
    shownBuffs_.clear();
    m_RebuildEffectStateDirtyFlag = false;
    m_FreedSlots.clear();
    const Effects running = std::exchange(m_StateEffectMutexList, {}), ending = std::exchange(m_ExitUpdateList, {});
    End(running, exit);
    End(ending, exit);
}

bool StateEffectManager::GoesOn(const StateEffectBase& effect) const {
    return !CreatureBuffs::GetBuff(m_Creature, effect.buffHandle) &&
           effect.WhenInterrupted(m_Creature, 0) == Interrupted::GoesOn;
}

void StateEffectManager::StopEffects(bool stopNoneBuff, bool stopClientBuff, const std::set<int>& preservedID) {
    for (const StateEffectPtr& each : Effects(m_StateEffectMutexList)) {
        const buffconfig* config = each->buffConfig;
        if ((stopNoneBuff && !config) || (stopClientBuff && each->buffHandle < 0) ||
            (config && !preservedID.contains(config->id)))
            if (Holds(each) && !GoesOn(*each)) DisableState(each->slotID(), false);
    }
}

void StateEffectManager::StopEffectWithCondition(const StateEffectBaseCondition& shouldRemoveEffect) {
    Effects ending;
    std::erase_if(m_StateEffectMutexList, [&](const StateEffectPtr& each) {
        return shouldRemoveEffect(*each) && !GoesOn(*each) && (ending.push_back(each), true);
    });
    ending.insert(ending.end(), m_ExitUpdateList.rbegin(), m_ExitUpdateList.rend());
    m_ExitUpdateList.clear();
    End(ending, false);
}
void StateEffectManager::StopEffectWhenChangeSkeleton() {
    StopEffectWithCondition(
        [](const StateEffectBase& each) { return !each.buffConfig || !each.buffConfig->remainWhenChangeBody; });
}

// Effects would reveal a creature in stealth, so most of them stop.
void StateEffectManager::StopEffectWhenStealth() {
    StopEffectWithCondition(
        [](const StateEffectBase& each) { return !each.buffConfig || !each.buffConfig->remainWhenStealth; });
    m_EndedByStealth.clear();
    for (const auto& each : AllBuffs()) m_EndedByStealth.insert(each->buff_handle);
}

void StateEffectManager::RestartEffect(int slotID, bool restartIfNotApplied) {
    const StateEffectPtr effect = FindSlot(slotID);
    if (!effect || (restartIfNotApplied && effect->isStarted())) return;
    effect->DOStop(false);
    effect->DOStart(m_Creature);
}
void StateEffectManager::RestartMaterial() {
    if (const StateEffectPtr effect = FindSlot(eMaterial); effect && effect->isLook()) RestartEffect(eMaterial, false);
}

}  // namespace client
