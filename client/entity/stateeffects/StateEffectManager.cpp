#include "client/entity/stateeffects/StateEffectManager.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/stateeffects/MaterialModifiers.h"
#include "client/entity/stateeffects/StateEffects.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

// ---- slots

StateEffectPtr StateEffectManager::FindSlot(int slot) const {
    for (const StateEffectPtr& each : m_StateEffectMutexList)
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

void StateEffectManager::EnableState(StateEffectPtr effect) {
    DisableState(effect->slotID(), true);
    m_StateEffectMutexList.push_back(effect);
    effect->DOStart(m_Creature);
}

bool StateEffectManager::Free(const StateEffectPtr& effect) {
    if (!std::erase(m_StateEffectMutexList, effect)) return false;
    // Another buff's material takes over only if this effect's buff has ended. A material that is removed while its
    // buff lasts is not replaced.
    m_StateEffectRestoreStackDirty |=
        effect->slotID() == eMaterial && !CreatureBuffs::GetBuff(m_Creature, effect->buffHandle);
    return true;
}

void StateEffectManager::DisableState(int slot, bool replace) {
    if (const StateEffectPtr effect = FindSlot(slot)) {
        Free(effect);
        if (!replace && effect->OnExitBegin() == UpdateStatus::Running)
            m_ExitUpdateList.push_back(effect);
        else
            effect->DOStop(false);
        return;
    }
    Effects ending;
    std::erase_if(m_ExitUpdateList,
                  [&](const StateEffectPtr& each) { return each->slotID() == slot && (ending.push_back(each), true); });
    End(ending, false);
}

void StateEffectManager::OnUpdate() {
    if (std::exchange(m_RebuildEffectStateDirtyFlag, false)) Rebuild();
    // Walks a copy, because an effect may end others and itself.
    Effects ended;
    for (const StateEffectPtr& each : Effects(m_StateEffectMutexList))
        if (each->needUpdate() && Holds(each) && each->OnUpdate() == StateUpdateFlag::eDeleteSelf && Free(each))
            ended.push_back(each);
    for (const StateEffectPtr& each : Effects(m_ExitUpdateList))
        if (each->OnExitUpdate() == UpdateStatus::Finish && std::erase(m_ExitUpdateList, each)) ended.push_back(each);
    End(ended, false);
    if (std::exchange(m_StateEffectRestoreStackDirty, false)) RestoreLook();
}

void StateEffectManager::OnRecycle() {
    m_RebuildEffectStateDirtyFlag = m_LooksDirtyFlag = false;
    m_PlayedOnOldModel.clear();
    StopAllEffect(true);
    ClearConstantEffect();
}

// ---- buffs

struct StateEffectManager::Buff {
    int64_t handle;
    const buffconfig& config;
    bool force, rebuild;
};

bool StateEffectManager::SkipStartStateEffect(const buffconfig* config) const {
    return !m_Creature.hasActor() || !config || !config->hasStateEffect ||
           m_Creature.AskModule(&CreatureBuffs::disableBuff);
}

template <class Kind>
void StateEffectManager::Start(const Buff& buff, bool wanted) {
    if (!wanted) return;
    auto effect = StateEffectBase::AllocEffectState<Kind>(buff.handle, &buff.config);
    if (!buff.force && HasEffectSlot(effect->slotID())) return;
    if (effect->Init(buff.config, buff.rebuild)) EnableState(std::move(effect));
}

void StateEffectManager::PlayEffect(const Buff& buff, int effect, int slot, const std::string& hardPoint, bool anyway) {
    if (effect <= 0 || !(buff.force || anyway || !HasEffectSlot(slot))) return;
    auto state = StateEffectBase::AllocEffectState<StateEffectPlayEffect>(buff.handle, &buff.config);
    state->mSlotID = slot;
    state->effectID = effect;
    state->HPName = hardPoint;
    if (slot == eHeadEffect + effect)
        state->attachToAttachmentFailedAction = AttachToAttachmentFailedAction::AttachToOverHead;
    EnableState(std::move(state));
}

// Plays the effect at the node that the row names. An effect with layers plays at several nodes: "HP_BALL_0",
// "HP_BALL_1" …
void StateEffectManager::PlayNamedPlaceEffect(const Buff& buff, int layer, int layers) {
    const buffconfig& config = buff.config;
    if (config.anyeff_id <= 0) return;
    const auto play = [&](int slot, const std::string& hardPoint, const std::string& guid, int which) {
        auto state = StateEffectBase::AllocEffectState<StateEffectPlayEffect>(buff.handle, &config);
        state->mSlotID = slot;
        state->effectID = config.anyeff_id;
        state->HPName = hardPoint;
        state->effectGUID = guid;
        if (!config.effect_ballistics.empty()) {
            state->ballistics = config.effect_ballistics;
            state->layerIndex = layer;
            state->flightPath = layer + which;
        }
        EnableState(std::move(state));
    };
    if (layers == 0) {
        const int slot = config.anyeff_changeBodyMaterial
                             ? int(ActorModelConfig::GetPartEnum(config.anyeff_HP)) + eShader
                             : config.id + eAnyEffect;
        if (buff.force || !HasEffectSlot(slot)) play(slot, config.anyeff_HP, config.set_effect_guid, 0);
        return;
    }
    if (!buff.rebuild) m_Creature.buffs().ClearAttachment();
    for (int i = 0; i < layers; ++i) {
        const std::string guid = config.set_effect_guid.empty() ? "" : GetBulletGUID(config.set_effect_guid, i);
        if (!guid.empty()) m_Creature.buffs().AddAttachmentGuid(guid);
        const int slot = GetBulleSlotID(i, config.id);
        if (!buff.rebuild || !HasEffectSlot(slot)) play(slot, fmt::format("{}_{}", config.anyeff_HP, i), guid, i);
    }
    EndLayers(config.id, layers);
}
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
void StateEffectManager::GiveAway(const EffectObjectBase& effect) {
    for (const StateEffectPtr& each : m_StateEffectMutexList)
        if (auto* shown = dynamic_cast<StateEffectPlayEffect*>(each.get())) shown->GiveAway(effect);
}

void StateEffectManager::StartBuff(int64_t handle, const buffconfig* row, bool replace, int buff_layer,
                                   int max_buff_layer, bool rebuild) {
    if (SkipStartStateEffect(row)) return;
    const buffconfig& config = *row;
    const Buff buff{handle, config, replace && !config.forbidReplace, rebuild};
    const commonconfig* places = CommonConfigModel::GetConfig();
    const auto place = [&](const std::string commonconfig::* name) { return places ? places->*name : std::string(); };
    const bool seen = !m_Creature.m_IsStealth;

    // A shape shift never replaces a running one.
    if (!HasEffectSlot(eTransform)) Start<StateEffectTransform>(buff, config.transform.size() == 4);
    if (seen) {
        Start<StateEffectScale>(buff, config.scale > 0);
        PlayEffect(buff, config.headeff, config.headeff + eHeadEffect, place(&commonconfig::HP_TAG_OVERHEAD));
        PlayEffect(buff, config.footeff, config.id + eFootEffect, place(&commonconfig::HP_TAG_FOOT));
        PlayEffect(buff, config.effectId, config.id + eFootEffect, place(&commonconfig::HP_TAG_FOOT));
        PlayEffect(buff, config.groundeff, config.groundeff + eGroundEffect, "");
        PlayNamedPlaceEffect(buff, buff_layer, max_buff_layer);
        if (!rebuild) PlayEffect(buff, config.starteff, eStartEffect, "");
    }
    PlayEffect(buff, config.haloeff, eHaloEffect, "");
    PlayEffect(buff, config.runeeff, eRuneEffect, place(&commonconfig::HP_TAG_RUNE), rebuild);
    Start<StateEffectBehavior>(buff, config.behavior > 0);
    TakeOverLook(handle, config, buff.force);
    Start<StateEffectReplaceAnimation>(buff, !config.replaceanim.empty());
    Start<StateEffectRunAnimation>(buff, !config.runanim.empty());
    Start<StateEffectSwitchMaterial>(buff, !config.changeMat.empty());
    Start<StateOverHeadIcon>(buff, seen && config.overheadIcon > 0);
    Start<StateEffectChangeDir>(buff, !config.changeDir.empty());
    Start<StateEffectAnimatorSpeed>(buff, config.animatorSpeed >= 0);
}

// Called when the effect's buff ends. If another buff on the creature shows the same effect, hands the effect over to
// that buff, so that it keeps playing, and returns true. The same kind of buff from another caster counts, too, but
// takes over only as many layers as it has itself.
bool StateEffectManager::PassOn(StateEffectBase& effect) const {
    const EntityAttribute* record = m_Creature.EntityAttr();
    if (!record) return false;
    for (const auto& each : record->buffs) {
        const buffconfig* config =
            each->buff_handle == effect.buffHandle ? nullptr : FindRow<buffconfig>(int(each->id));
        if (SkipStartStateEffect(config)) continue;
        const bool isLook = effect.slotID() == eMaterial && !(config->material.empty() && config->shader.empty());
        const bool isSameBuff = config == effect.buffConfig && !isLook &&
                                effect.slotID() < GetBulleSlotID(each->attachmentCount, config->id);
        const bool isShared = isSameBuff || (config->headeff > 0 && effect.slotID() == config->headeff + eHeadEffect) ||
                              (config->groundeff > 0 && effect.slotID() == config->groundeff + eGroundEffect);
        if (!isShared) continue;
        effect.buffHandle = each->buff_handle;
        effect.buffConfig = config;
        return true;
    }
    return false;
}

void StateEffectManager::EndBuff(int64_t handle) {
    if (!m_Creature.hasActor()) return;
    for (const StateEffectPtr& each : Effects(m_StateEffectMutexList))
        if (each->buffHandle == handle && Holds(each) && !PassOn(*each)) DisableState(each->slotID(), false);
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

void StateEffectManager::Rebuild() {
    const EntityAttribute* record = m_Creature.EntityAttr();
    if (!record || !m_Creature.IsVisible()) return;
    FitToModel();
    RestoreLook();
    const auto buffs = record->buffs;
    // The buffs register their attachments again when they are restarted below.
    if (CreatureBuffs* all = m_Creature.FindModule<CreatureBuffs>()) all->ClearAttachment();
    for (auto each = buffs.rbegin(); each != buffs.rend(); ++each) {
        const buffconfig* config = FindRow<buffconfig>(int((*each)->id));
        if (!config) continue;
        StartBuff((*each)->buff_handle, config, false, 0, (*each)->attachmentCount, true);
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
void StateEffectManager::OnInVisible() {
    // The stealth effect keeps running, because its end makes the creature visible again.
    const StateEffectPtr stealth = FindSlot(eSlealth);
    std::erase(m_StateEffectMutexList, stealth);
    StopAllEffect(false);
    if (stealth) m_StateEffectMutexList.push_back(stealth);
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
    m_StateEffectRestoreStackDirty = false;
    const Effects running = std::exchange(m_StateEffectMutexList, {}), ending = std::exchange(m_ExitUpdateList, {});
    End(running, exit);
    End(ending, exit);
}

void StateEffectManager::StopEffects(bool stopNoneBuff, bool stopClientBuff, const std::set<int>& preservedID) {
    for (const StateEffectPtr& each : Effects(m_StateEffectMutexList)) {
        const buffconfig* config = each->buffConfig;
        if ((stopNoneBuff && !config) || (stopClientBuff && each->buffHandle < 0) ||
            (config && !preservedID.contains(config->id)))
            if (Holds(each)) DisableState(each->slotID(), false);
    }
}

void StateEffectManager::StopEffectWithCondition(const StateEffectBaseCondition& shouldRemoveEffect) {
    Effects ending;
    std::erase_if(m_StateEffectMutexList, [&](const StateEffectPtr& each) {
        return shouldRemoveEffect(*each) && (ending.push_back(each), true);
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
}

void StateEffectManager::RestartEffect(int slotID, bool restartIfNotApplied) {
    const StateEffectPtr effect = FindSlot(slotID);
    if (!effect || (restartIfNotApplied && effect->isStarted())) return;
    effect->DOStop(false);
    effect->DOStart(m_Creature);
}

}  // namespace client
