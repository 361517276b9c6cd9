// Decides what a creature's buffs show: which effects the row of a buff defines, and which buff shows its effect if
// several need the same slot.
#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/stateeffects/MaterialModifiers.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/stateeffects/StateEffectMaterial.h"
#include "client/entity/stateeffects/StateEffects.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/core/Time.h"

namespace client {
namespace {

// Creates the effects of one buff.
struct EffectsOfBuff {
    const int64_t handle;
    const buffconfig& config;
    const bool isNew;
    std::vector<StateEffectPtr> effects = {};

    template <class Kind>
    void Add(bool wanted) {
        if (!wanted) return;
        auto effect = StateEffectBase::AllocEffectState<Kind>(handle, &config);
        if (effect->Init(config, !isNew)) effects.push_back(std::move(effect));
    }
    StateEffectPlayEffect& AddPlayed(int effect, int slot, const std::string& hardPoint) {
        auto state = StateEffectBase::AllocEffectState<StateEffectPlayEffect>(handle, &config);
        state->mSlotID = slot;
        state->effectID = effect;
        state->HPName = hardPoint;
        effects.push_back(state);
        return *state;
    }
    void Play(int effect, int slot, const std::string& hardPoint) {
        if (effect > 0) AddPlayed(effect, slot, hardPoint);
    }
    void PlayAtNamedPlace(int layer, int layers);
};

// Plays the effect at the node that the row names. An effect with layers plays at several nodes: "HP_BALL_0",
// "HP_BALL_1" …
void EffectsOfBuff::PlayAtNamedPlace(int layer, int layers) {
    if (config.anyeff_id <= 0) return;
    const auto play = [&](int slot, const std::string& hardPoint, const std::string& guid, int which) {
        StateEffectPlayEffect& effect = AddPlayed(config.anyeff_id, slot, hardPoint);
        effect.effectGUID = guid;
        if (config.effect_ballistics.empty()) return;
        effect.ballistics = config.effect_ballistics;
        effect.layerIndex = layer;
        effect.flightPath = layer + which;
    };
    if (layers == 0)
        play(config.anyeff_changeBodyMaterial ? int(ActorModelConfig::GetPartEnum(config.anyeff_HP)) + eShader
                                              : config.id + eAnyEffect,
             config.anyeff_HP, config.set_effect_guid, 0);
    for (int i = 0; i < layers; ++i)
        play(StateEffectManager::GetBulleSlotID(i, config.id), fmt::format("{}_{}", config.anyeff_HP, i),
             config.set_effect_guid.empty() ? "" : StateEffectManager::GetBulletGUID(config.set_effect_guid, i), i);
}

}  // namespace

// Returns the effects that the buff's row defines. In stealth, those that would reveal the creature are missing.
// `isNew`: the buff has just begun, so effects that only mark its beginning are included.
StateEffectManager::Effects StateEffectManager::EffectsOf(int64_t handle, const buffconfig& config, int layer,
                                                          int layers, bool isNew) const {
    EffectsOfBuff buff{handle, config, isNew};
    const commonconfig* places = CommonConfigModel::GetConfig();
    const auto place = [&](const std::string commonconfig::* name) { return places ? places->*name : std::string(); };
    const bool seen = !m_Creature.m_IsStealth;

    buff.Add<StateEffectTransform>(config.transform.size() == 4);
    if (seen) {
        buff.Add<StateEffectScale>(config.scale > 0);
        if (config.headeff > 0)
            buff.AddPlayed(config.headeff, config.headeff + eHeadEffect, place(&commonconfig::HP_TAG_OVERHEAD))
                .attachToAttachmentFailedAction = AttachToAttachmentFailedAction::AttachToOverHead;
        buff.Play(config.footeff, config.id + eFootEffect, place(&commonconfig::HP_TAG_FOOT));
        buff.Play(config.effectId, config.id + eFootEffect, place(&commonconfig::HP_TAG_FOOT));
        buff.Play(config.groundeff, config.groundeff + eGroundEffect, "");
        buff.PlayAtNamedPlace(layer, layers);
        if (isNew) buff.Play(config.starteff, eStartEffect, "");
    }
    buff.Play(config.haloeff, eHaloEffect, "");
    buff.Play(config.runeeff, eRuneEffect, place(&commonconfig::HP_TAG_RUNE));
    buff.Add<StateEffectBehavior>(config.behavior > 0);
    const bool hasMaterial = !config.material.empty() && !config.forbidReplace;
    buff.Add<StateEffectMaterial>(hasMaterial);
    buff.Add<StateEffectShader>(!hasMaterial && !config.shader.empty());
    buff.Add<StateEffectReplaceAnimation>(!config.replaceanim.empty());
    buff.Add<StateEffectRunAnimation>(!config.runanim.empty());
    buff.Add<StateEffectSwitchMaterial>(!config.changeMat.empty());
    buff.Add<StateOverHeadIcon>(seen && config.overheadIcon > 0);
    buff.Add<StateEffectChangeDir>(isNew && !config.changeDir.empty());
    buff.Add<StateEffectAnimatorSpeed>(config.animatorSpeed >= 0);
    return std::move(buff.effects);
}

bool StateEffectManager::SkipStartStateEffect(const buffconfig* config) const {
    return !m_Creature.hasActor() || !config || !config->hasStateEffect ||
           m_Creature.AskModule(&CreatureBuffs::disableBuff);
}

// Returns whether the creature's present stealth has ended the effects of the buff, which would reveal the creature.
bool StateEffectManager::IsEndedByStealth(int64_t handle, const buffconfig& config) const {
    return m_Creature.m_IsStealth && !config.remainWhenStealth && m_EndedByStealth.contains(handle);
}

void StateEffectManager::StartBuff(int64_t handle, const buffconfig* config, bool replace, int buff_layer,
                                   int max_buff_layer, bool rebuild) {
    if (SkipStartStateEffect(config) || IsEndedByStealth(handle, *config)) return;
    RestoreEffects(handle);
    for (const StateEffectPtr& each : EffectsOf(handle, *config, buff_layer, max_buff_layer, replace && !rebuild)) {
        const int slot = each->slotID();
        const bool replaces =
            (replace && !config->forbidReplace && slot != eTransform) || (slot >= eLayerEffect && !rebuild);
        if (replaces || !HasEffectSlot(slot)) EnableState(each);
    }
    if (max_buff_layer > 0) EndLayers(config->id, max_buff_layer);
}

void StateEffectManager::ShowBuff(int64_t handle, const buffconfig& config) {
    ShownBuff shown{otherPlayerbufferStruct::Create(), {}};
    shown.buff->buff_handle = handle;
    shown.buff->id = config.id;
    shown.buff->recv_time = Time::time();
    for (const auto& each : AllBuffs()) shown.earlier.insert(each->buff_handle);
    shownBuffs_.push_back(std::move(shown));
    // Scripts may never end what they show. Without a limit, the list would grow with each call. The oldest call and the
    // latest ones are enough to know whether the row is still shown.
    constexpr int most = 8;
    const auto isSame = [&](const ShownBuff& each) { return each.buff->id == config.id; };
    if (std::ranges::count_if(shownBuffs_, isSame) > most)
        shownBuffs_.erase(std::find_if(std::ranges::find_if(shownBuffs_, isSame) + 1, shownBuffs_.end(), isSame));
    StartBuff(handle, &config, true, 0, 0, false);
    AddConstantEffect(handle, config);
}
void StateEffectManager::HideBuff(int64_t handle) {
    std::erase_if(shownBuffs_, [=](const ShownBuff& each) { return each.buff->buff_handle == handle; });
    EndBuff(handle);
    RemoveConstantEffect(handle);
}

// ---- all buffs together

// Returns the buffs whose effects the creature shows, including those of ShowBuff, the oldest first.
StateEffectManager::Buffs StateEffectManager::AllBuffs() const {
    Buffs all;
    if (const auto* own = m_Creature.NetBufferInfo()) all = *own;
    for (const ShownBuff& shown : shownBuffs_) {
        const auto last = std::find_if(all.rbegin(), all.rend(),
                                       [&](const auto& each) { return shown.earlier.contains(each->buff_handle); });
        all.insert(last.base(), shown.buff);
    }
    return all;
}

// Returns what the creature's buffs should show now, one effect for each slot. The latest buff takes precedence. Buffs
// that never replace others only get the slots that remain, the earliest of them first.
StateEffectManager::Effects StateEffectManager::Wanted() const {
    Buffs buffs = AllBuffs();
    const auto polite = std::stable_partition(buffs.begin(), buffs.end(), [](const auto& each) {
        const buffconfig* config = FindRow<buffconfig>(int(each->id));
        return !config || !config->forbidReplace;
    });
    std::reverse(buffs.begin(), polite);
    Effects wanted;
    for (const auto& each : buffs) {
        const buffconfig* config = FindRow<buffconfig>(int(each->id));
        if (SkipStartStateEffect(config) || IsEndedByStealth(each->buff_handle, *config)) continue;
        const bool isShownByScript = !CreatureBuffs::GetBuff(m_Creature, each->buff_handle);
        const float age = Time::time() - each->recv_time;
        for (const StateEffectPtr& effect : EffectsOf(each->buff_handle, *config, 0, each->attachmentCount, false))
            if (!FindSlot(wanted, effect->slotID()) &&
                !m_RemovedEffects.contains({each->buff_handle, effect->slotID()}) &&
                !(isShownByScript && effect->WhenInterrupted(m_Creature, age) == Interrupted::IsOver))
                wanted.push_back(effect);
    }
    return wanted;
}

// Returns whether two effects for the same slot look the same. The lower slot numbers contain the id of what is shown.
static bool ShowSame(const StateEffectBase& one, const StateEffectBase& other) {
    return one.buffConfig == other.buffConfig || one.slotID() < eScaler;
}

// Starts what the slots for which `counts` returns true should show and don't show yet.
void StateEffectManager::Rebuild(const std::function<bool(int slot)>& counts) {
    if (!m_Creature.IsVisible()) return;
    FitToModel();
    const Buffs buffs = AllBuffs();
    const auto began = [&](const StateEffectBase& effect) {
        return std::ranges::find(buffs, effect.buffHandle, &otherPlayerbufferStruct::buff_handle);
    };
    for (const StateEffectPtr& each : Wanted()) {
        if (!counts(each->slotID())) continue;
        const StateEffectPtr shown = FindSlot(each->slotID());
        // Fades keep their slots until they end, and so does what a script shows, unless a later buff may replace it. A
        // shape shift never replaces another one.
        const bool stays = shown && (ShowSame(*shown, *each) || each->slotID() == eTransform ||
                                     (!CreatureBuffs::GetBuff(m_Creature, shown->buffHandle) &&
                                      (each->buffConfig->forbidReplace || began(*each) < began(*shown))));
        if (!stays) EnableState(each);
    }
}

void StateEffectManager::EndBuff(int64_t handle) {
    if (!m_Creature.hasActor() || m_StateEffectMutexList.empty()) return;
    const Effects wanted = Wanted();
    for (const StateEffectPtr& each : Effects(m_StateEffectMutexList)) {
        if (each->buffHandle != handle || !Holds(each)) continue;
        // If the next buff shows the same effect, it takes it over, so that it keeps playing.
        const StateEffectPtr next = FindSlot(wanted, each->slotID());
        if (next && next->buffHandle != handle && ShowSame(*each, *next)) {
            each->buffHandle = next->buffHandle;
            each->buffConfig = next->buffConfig;
        } else {
            DisableState(each->slotID(), false);
            m_FreedSlots.insert(each->slotID());
        }
    }
}

}  // namespace client
