// Two buffs want to change the look of the same body, one to ice, one to stone: the later one shows. The earlier one
// comes back when that has ended, unless it has ended, too.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/stateeffects/MaterialModifiers.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/stateeffects/StateEffectMaterial.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

static bool HasLook(const buffconfig& config) {
    return !config.material.empty() || !config.shader.empty();
}
// None when nobody knows its shader.
static StateEffectPtr MakeLook(int64_t handle, const buffconfig& config) {
    StateEffectPtr look;
    if (config.material.empty())
        look = StateEffectBase::AllocEffectState<StateEffectShader>(handle, &config);
    else
        look = StateEffectBase::AllocEffectState<StateEffectMaterial>(handle, &config);
    return look->Init(config, false) ? look : nullptr;
}

void StateEffectManager::TakeOverLook(int64_t handle, const buffconfig& config, bool force) {
    const StateEffectPtr before = FindSlot(eMaterial);
    const bool mayStart = force || (config.material.empty() && !before);
    const StateEffectPtr look = mayStart && HasLook(config) ? MakeLook(handle, config) : nullptr;
    if (!look) return;
    if (before && before->buffHandle) m_StateEffectRestoreStack.Add(eMaterial, before->buffHandle);
    EnableState(look);
}

void StateEffectManager::RestoreLooks() {
    m_StateEffectRestoreStack.Restore([this](int slot, int64_t handle) { return RestoreStateEffect(slot, handle); });
}
bool StateEffectManager::RestoreStateEffect(int slot, int64_t handle) {
    const auto buff = CreatureBuffs::GetBuff(m_Creature, handle);
    if (!buff) return true;  // it has ended meanwhile
    const buffconfig* config = FindRow<buffconfig>(int(buff->id));
    if (SkipStartStateEffect(config) || !HasLook(*config) || HasEffectSlot(slot)) return false;
    const StateEffectPtr look = MakeLook(handle, *config);
    if (look) EnableState(look);
    return look != nullptr;
}

// The latest look comes back, also when an earlier one has shown meanwhile. Those wait for its end. A fade, or what
// scripts show without a buff of its own, keeps the place.
void StateEffectManager::RebuildLook(const std::vector<CountedPtr<otherPlayerbufferStruct>>& buffs) {
    const StateEffectPtr effect = FindSlot(eMaterial);
    const int64_t shown = effect ? effect->buffHandle : 0;
    int64_t latest = 0;
    bool isEarlier = false;
    for (const auto& each : buffs) {
        const buffconfig* config = FindRow<buffconfig>(int(each->id));
        if (SkipStartStateEffect(config) || !HasLook(*config) || config->forbidReplace) continue;
        isEarlier |= latest != 0 && latest == shown;
        latest = each->buff_handle;
        m_StateEffectRestoreStack.Remove(latest);
        m_StateEffectRestoreStack.Add(eMaterial, latest);
    }
    if (isEarlier)
        DisableState(eMaterial, true);
    else
        m_StateEffectRestoreStack.Remove(shown);
    m_LookWaits = latest != 0 && effect && shown == 0;
    RestoreLooks();
}

}  // namespace client
