// Decides which buff determines the material or shader of the creature's model.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/stateeffects/MaterialModifiers.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/stateeffects/StateEffectMaterial.h"
#include "client/entity/stateeffects/StateEffectRestoreStack.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

StateEffectPtr StateEffectRestoreStack::LookOf(int64_t handle, const buffconfig& config) {
    StateEffectPtr look;
    if (!config.material.empty())
        look = StateEffectBase::AllocEffectState<StateEffectMaterial>(handle, &config);
    else if (!config.shader.empty())
        look = StateEffectBase::AllocEffectState<StateEffectShader>(handle, &config);
    return look && look->Init(config, false) ? look : nullptr;
}

// Returns the latest buff's material. A buff whose row forbids replacing others is chosen only if there is no other.
StateEffectPtr StateEffectRestoreStack::Latest(const Creature& creature, const StateEffectManager& effects) {
    const auto* buffs = creature.NetBufferInfo();
    StateEffectPtr polite;
    for (size_t i = buffs ? buffs->size() : 0; i-- > 0;) {
        const buffconfig* config = FindRow<buffconfig>(int((*buffs)[i]->id));
        if (effects.SkipStartStateEffect(config)) continue;
        const StateEffectPtr look = LookOf((*buffs)[i]->buff_handle, *config);
        if (look && !config->forbidReplace) return look;
        if (look && config->material.empty()) polite = look;
    }
    return polite;
}

void StateEffectManager::TakeOverLook(int64_t handle, const buffconfig& config, bool force) {
    if (!force && (!config.material.empty() || HasEffectSlot(eMaterial))) return;
    if (const StateEffectPtr look = StateEffectRestoreStack::LookOf(handle, config)) EnableState(look);
}

// Shows the material of the latest buff. If the slot holds anything else, such as a fade or an effect that a script
// started without a buff, that stays until it ends.
void StateEffectManager::RestoreLook() {
    const StateEffectPtr shown = FindSlot(eMaterial);
    const auto isLook = [&] {
        return CreatureBuffs::GetBuff(m_Creature, shown->buffHandle) &&
               StateEffectRestoreStack::LookOf(shown->buffHandle, *shown->buffConfig);
    };
    if (!m_Creature.IsVisible() || (shown && !isLook())) return;
    const StateEffectPtr latest = StateEffectRestoreStack::Latest(m_Creature, *this);
    if (latest && !(shown && shown->buffHandle == latest->buffHandle)) EnableState(latest);
}

}  // namespace client
