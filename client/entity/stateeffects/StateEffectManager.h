// What the buffs of one creature show on it. Each effect lies in a numbered slot, one in each; a later buff may take a
// slot over, and a body's look comes back to the earlier one in the end.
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

    // ---- of buffs

    // `replace`: takes occupied slots, unless the row forbids it. `max_buff_layer`: so many of its layered effect.
    void StartBuff(int64_t handle, const buffconfig* config, bool replace, int buff_layer, int max_buff_layer,
                   bool rebuild);
    void EndBuff(int64_t handle);
    // The layers of its effect beyond so many.
    void EndLayers(int configid, int count);
    // An effect that a cast makes its own: the buff's end leaves it alone.
    void GiveAway(const EffectObjectBase& effect);
    void AddConstantEffect(int64_t handle, const buffconfig& config);
    void RemoveConstantEffect(int64_t handle);
    void ClearConstantEffect() { m_ConstantEffects.clear(); }
    void RebuildEffectState() { m_RebuildEffectStateDirtyFlag = true; }  // with the next update
    bool SkipStartStateEffect(const buffconfig* config) const;

    // ---- directly; seconds. Fades need a body that may be faded.

    void EnableFlashEffect();  // a blow; one at a time
    void EnableHitFlashEffect() { EnableFlashEffect(); }
    void EnableFadeIn(float duration, bool replace);
    void EnableFadeOut(float duration, bool replace, bool restoreWhenFinish);
    void EnableGridFadeIn(float duration, bool replace);
    void EnableGridFadeOut(float duration, bool replace, bool restoreWhenFinish);
    void SeeThrough(float share);  // so much is left, until it is called with 1
    void EnableDissolve(float duration, bool RestoreWhenFinish);
    void EnableReappear(float duration, const Color& edgeColor, float edgeWidth);
    void EnableEffect(int slotID, int ID, const std::string& hpname);
    void DisableEffect(int slotID, int ID) { DisableState(slotID, false); }
    bool HasEffectSlot(int id) const { return FindSlot(id) != nullptr; }

    // In the place of who has its slot.
    void EnableState(StateEffectPtr effect);
    // `replace`: at once, else it may take its time.
    void DisableState(int slot, bool replace);

    // ---- their ends

    void StopAllEffect(bool exit);
    // All but those of these buffs; others only when asked for.
    void StopEffects(bool stopNoneBuff, bool stopClientBuff, const std::set<int>& preservedID);
    void StopEffectWithCondition(const StateEffectBaseCondition& shouldRemoveEffect);
    void StopEffectWhenStealth();
    void StopEffectWhenChangeSkeleton();
    void RestartEffect(int slotID, bool restartIfNotApplied);

    // What hangs on that model ends with it, and comes back on the next.
    void OnModelGoes();
    void OnModelChanged();

    void OnVisible() { AttachConstantEffects(true); }
    void OnInVisible();
    void OnSkeletonChanged() { AttachConstantEffects(true); }

    static int GetBulleSlotID(int index, int configid) { return configid + index * 100000 + eLayerEffect; }
    static std::string GetBulletGUID(const std::string& effect_guid, int index) {
        return fmt::format("{}_{}", effect_guid, index);
    }

private:
    struct Buff;  // one that is being started
    using Effects = std::vector<StateEffectPtr>;

    template <class Kind>
    void Start(const Buff& buff, bool wanted);
    void PlayEffect(const Buff& buff, int effect, int slot, const std::string& hardPoint, bool anyway = false);
    void PlayNamedPlaceEffect(const Buff& buff, int layer, int layers);
    bool PassOn(StateEffectBase& effect) const;
    void Rebuild();
    void FitToModel();

    // ---- looks: what its buffs make of its body
    void TakeOverLook(int64_t handle, const buffconfig& config, bool force);
    void RestoreLook();

    bool supportsFades() const;
    template <class Kind, class Setup>
    void Fade(bool replace, Setup setup);

    StateEffectPtr FindSlot(int slot) const;
    bool Holds(const StateEffectPtr& effect) const;
    bool Free(const StateEffectPtr& effect);
    void AttachConstantEffects(bool isVisible);
    static void End(const Effects& effects, bool exit);

    Creature& m_Creature;
    Effects m_StateEffectMutexList;  // at most one in a slot
    Effects m_ExitUpdateList;        // out of their slots, still ending
    bool m_StateEffectRestoreStackDirty = false, m_RebuildEffectStateDirtyFlag = false, m_LooksDirtyFlag = false;
    Effects m_PlayedOnOldModel;
    std::vector<std::unique_ptr<ConstantEffect>> m_ConstantEffects;
};

}  // namespace client
