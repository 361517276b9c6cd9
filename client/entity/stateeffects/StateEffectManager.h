// Shows the effects of a creature's buffs. Each effect occupies a numbered slot, which holds one effect at a time. A
// later buff may replace the effect in a slot; when it ends, the earlier one is shown again.
//
//     creature.stateEffect()->StartBuff(handle, FindRow<buffconfig>(id), true, 0, 0, false);
//     creature.stateEffect()->EndBuff(handle);
//     creature.stateEffect()->EnableFadeOut(0.5f, true, false);       // without a buff
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "client/entity/stateeffects/ConstantEffect.h"
#include "client/entity/stateeffects/StateEffectBase.h"
#include "engine/math/Color.h"

namespace client {

class StateEffectManager : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    using StateEffectBaseCondition = std::function<bool(const StateEffectBase& effect)>;

    explicit StateEffectManager(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::StateEffectModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::stateEffectManager; }
    void OnUpdate() override;
    void OnRecycle() override;

    // ---- effects of buffs

    // `replace`: the buff is new and replaces effects in occupied slots, unless its row forbids it. `max_buff_layer`: the
    // number of layers, for buffs whose effect has several. `rebuild`: keeps the layers that are shown already.
    void StartBuff(int64_t handle, const buffconfig* config, bool replace, int buff_layer, int max_buff_layer,
                   bool rebuild);
    void EndBuff(int64_t handle);
    // Shows the effects of a buff that the creature doesn't have, until HideBuff. For scripts. They needn't end brief
    // effects and gestures, which play only once: see Interrupted.
    void ShowBuff(int64_t handle, const buffconfig& config);
    void HideBuff(int64_t handle);
    // Ends all layers of the buff's effect beyond `count`.
    void EndLayers(int configid, int count);
    // Returns the id of the first effect that a skill cast may take over and whose id contains `effectguiid`; empty if
    // there is none. The same id isn't returned again.
    std::string GetAttachmentGuid(const std::string& effectguiid);
    // Called when a skill cast takes over an effect: it no longer ends with the buff.
    void GiveAway(const EffectObjectBase& effect);
    void AddConstantEffect(int64_t handle, const buffconfig& config);
    void RemoveConstantEffect(int64_t handle);
    void ClearConstantEffect() { m_ConstantEffects.clear(); }
    // Lets the next update start what the creature's buffs should show and don't show yet, for example after a change of
    // the model. Effects that are running aren't disturbed.
    void RebuildEffectState() { m_RebuildEffectStateDirtyFlag = true; }
    // Also shows again what DisableEffect has removed.
    void RestoreEffects() {
        m_RemovedEffects.clear();
        RebuildEffectState();
    }
    // The same for a single buff, once something starts its effects.
    void RestoreEffects(int64_t handle) {
        std::erase_if(m_RemovedEffects, [=](const auto& each) { return each.first == handle; });
    }
    bool SkipStartStateEffect(const buffconfig* config) const;

    // ---- effects without a buff. Times in seconds. Fades only work on models that support them.

    void EnableFlashEffect();  // called when the creature is hit; ignored while a flash is running
    void EnableHitFlashEffect() { EnableFlashEffect(); }
    void EnableFadeIn(float duration, bool replace);
    void EnableFadeOut(float duration, bool replace, bool restoreWhenFinish);
    void EnableGridFadeIn(float duration, bool replace);
    void EnableGridFadeOut(float duration, bool replace, bool restoreWhenFinish);
    // cuts a grid of holes into the model; `share`: part of the surface that stays, 1 ends the effect
    void SeeThrough(float share);
    void EnableDissolve(float duration, bool RestoreWhenFinish);
    void EnableReappear(float duration, const Color& edgeColor, float edgeWidth);
    void EnableEffect(int slotID, int ID, const std::string& hpname);
    // Empties the slot. The creature's present buffs don't show anything there again until RestoreEffects.
    void DisableEffect(int slotID, int ID);
    bool HasEffectSlot(int id) const { return FindSlot(id) != nullptr; }

    // Starts the effect and replaces the one in its slot.
    void EnableState(StateEffectPtr effect);
    // `replace`: ends the effect at once; otherwise it may end gradually.
    void DisableState(int slot, bool replace);

    // ---- ending effects

    void StopAllEffect(bool exit);  // called when the creature is removed
    // Stops the effects of all buffs except those in `preservedID`. `stopNoneBuff` also stops effects without a buff;
    // `stopClientBuff` stops the effects of all buffs that the client added itself, even preserved ones.
    void StopEffects(bool stopNoneBuff, bool stopClientBuff, const std::set<int>& preservedID);
    void StopEffectWithCondition(const StateEffectBaseCondition& shouldRemoveEffect);
    void StopEffectWhenStealth();
    void StopEffectWhenChangeSkeleton();
    void RestartEffect(int slotID, bool restartIfNotApplied);
    // Makes the material of a buff anew, because the model's own materials have changed: it contains their textures.
    void RestartMaterial();

    // Called before the model is replaced. Effects attached to it end with it and start again on the new model.
    void OnModelGoes();
    void OnModelChanged();

    void OnVisible();
    void OnInVisible();
    void OnSkeletonChanged();

    static int GetBulleSlotID(int index, int configid) { return configid + index * 100000 + eLayerEffect; }
    static std::string GetBulletGUID(const std::string& effect_guid, int index) {
        return fmt::format("{}_{}", effect_guid, index);
    }

private:
    using Effects = std::vector<StateEffectPtr>;
    using Buffs = std::vector<CountedPtr<otherPlayerbufferStruct>>;
    struct ShownBuff {
        CountedPtr<otherPlayerbufferStruct> buff;
        std::set<int64_t> earlier;  // handles of the buffs that were shown already when this one began
    };

    // ---- what the buffs show
    Buffs AllBuffs() const;
    Effects EffectsOf(int64_t handle, const buffconfig& config, int layer, int layers, bool isNew) const;
    bool IsEndedByStealth(int64_t handle, const buffconfig& config) const;
    Effects Wanted() const;
    void Rebuild(const std::function<bool(int slot)>& counts);
    void FitToModel();

    bool supportsFades() const;
    template <class Kind, class Setup>
    void Fade(bool replace, Setup setup);

    static StateEffectPtr FindSlot(const Effects& effects, int slot);
    StateEffectPtr FindSlot(int slot) const { return FindSlot(m_StateEffectMutexList, slot); }
    bool Holds(const StateEffectPtr& effect) const;
    bool Free(const StateEffectPtr& effect);
    Effects Take(int slot);
    void AttachConstantEffects(bool isVisible);
    bool GoesOn(const StateEffectBase& effect) const;
    static void End(const Effects& effects, bool exit);

    Creature& m_Creature;
    std::vector<ShownBuff> shownBuffs_;  // of ShowBuff
    Effects m_StateEffectMutexList;      // the current effects, at most one per slot
    Effects m_ExitUpdateList;            // removed from their slots, but still ending
    bool m_RebuildEffectStateDirtyFlag = false, m_LooksDirtyFlag = false;
    // Slots whose buff has ended. The next update shows the effects of other buffs there. Other slots stay as they are.
    std::set<int> m_FreedSlots;
    std::set<std::pair<int64_t, int>> m_RemovedEffects;  // by DisableEffect: handle of the buff, slot
    Effects m_PlayedOnOldModel;
    std::set<int64_t> m_EndedByStealth;  // the buffs that the creature had when its stealth began
    std::vector<std::unique_ptr<ConstantEffect>> m_ConstantEffects;
};

}  // namespace client
