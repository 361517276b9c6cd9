// Notifies others when a creature gains or loses a buff: the listeners registered for the creature's handle, its
// commands and its scripts. Scripts receive handles as strings, because Lua numbers can't hold 64-bit integers exactly.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/commands/CommandModule.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityBuffManager.h"

namespace client {

bool CreatureBuffs::WantsScript(const otherPlayerbufferStruct& buff) const {
    if (!m_Creature.GetLuaMethodTable() || !m_Creature.entityScriptOptions) return false;
    ReceivedBuff received{buff.id, {}};
    for (const otherPlayerbufferStruct_Effect& effect : buff.effects) received.effectTypes.push_back(effect.type);
    return m_Creature.entityScriptOptions->CheckToLua(received);
}

void CreatureBuffs::OnAddBuff(const Buff& buff) {
    EntityBuffManager::Instance().OnAddBuff(m_Creature, buff);
    if (WantsScript(*buff))
        m_Creature.Raise(Creature::OnBuffEvent_i, int(BUFF_EVT_LUA_ADD), std::to_string(buff->buff_handle), buff->id,
                         int(buff->level), double(buff->reset_time), std::to_string(buff->src_handle));
}
void CreatureBuffs::OnUpdateBuff(const Buff& buff) {
    EntityBuffManager::Instance().OnUpdateBuff(m_Creature, buff);
    if (WantsScript(*buff))
        m_Creature.Raise(Creature::OnBuffEvent_i, int(BUFF_EVT_LUA_UPDATE), std::to_string(buff->buff_handle), buff->id,
                         int(buff->level), double(buff->reset_time));
}
void CreatureBuffs::OnRemoveBuff(const Buff& buff) {
    EntityBuffManager::Instance().OnRemoveBuff(m_Creature, buff);
    if (CommandModule* commands = m_Creature.FindModule<CommandModule>()) commands->OnRemoveBuff(buff->id);
    if (WantsScript(*buff))
        m_Creature.Raise(Creature::OnBuffEvent_i, int(BUFF_EVT_LUA_REMOVE), std::to_string(buff->buff_handle),
                         buff->id);
}
void CreatureBuffs::OnClearBuff(bool flag) {
    EntityBuffManager::Instance().OnClearBuff(m_Creature.handle(), flag);
    m_Creature.Raise(Creature::OnBuffEvent_i, int(BUFF_EVT_LUA_CLEAR), flag);
}

}  // namespace client
