// What a creature's buffs forbid it, and who hears of them: listeners by its handle, its commands, its scripts.

#include "client/entity/creature/Creature.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/modules/CommandModule.h"
#include "client/entity/modules/StateModule.h"
#include "client/entity/world/EntityBuffManager.h"

namespace client {

// ---- what they forbid. Conditions are for those who think for themselves.

void CreatureBuffs::UpdateBuffLogic() {
    // Without an AI state no conditions are kept: `before` and `now` are both 0 and the method
    // ends after setting the selectability.
    StateModule* state = AIState() ? stateModule() : nullptr;
    const uint32_t before = state ? state->AbnormalConditions() : 0;
    bool isSelectable = true;
    // `before` must be read ahead of this. Clearing first and setting again in the loop is what
    // makes a condition vanish with the last buff that caused it.
    if (state) state->ClearAbnormalCondition(BufferModel::Instance().buffEffect2AbnormalClearFlag());
    if (const BuffList* buffs = NetBufferInfo())
        for (const Buff& buff : *buffs)
            for (const otherPlayerbufferStruct_Effect& effect : buff->effects) {
                const buff_effect_extra_prop* extra = BufferModel::GetEffectExtraProp(effect.type);
                if (!extra) continue;
                // The flag is signed; zero and negative values are kept out before the cast to
                // unsigned.
                if (state && extra->abnormalFlag > 0)
                    state->SetAbnormalCondition(uint32_t(extra->abnormalFlag), true, false);
                // One effect that disables selection is enough, whatever the other buffs say.
                isSelectable &= !extra->disableSelection;
            }
    const uint32_t now = state ? state->AbnormalConditions() : 0;
    // Comes before the early return, because selectability can change while the conditions stay
    // the same.
    SetSelectable(eIsSelectable::eSelectableWithBuff, isSelectable, true);
    if (now == before) return;
    OnAbnormalConditionChanged();
    // Reports each changed bit once. With before = 5 (101) and now = 6 (110) the difference is 3
    // (011): bit 0 is reported as gone, bit 1 as new, and bit 2 stays silent. Bit 31 is left out,
    // as a positive int flag can't contain it.
    for (int bit = 0; bit < 31; ++bit)
        if (const uint32_t condition = 1u << bit; (now ^ before) & condition)
            OnAbnormalEvent(condition, now & condition);
}

// Stops only what the new conditions forbid: walking, and the main command if a skill is running.
// The dead are left alone.
void CreatureBuffs::OnAbnormalConditionChanged() {
    Creature& all = self();
    if (IsDead()) return;
    if (!all.CanWalk()) all.StopMoveCommand(false);
    if (!all.CanUseSkill() && all.RunningSkillCommand()) all.StopMainCommand();
}

// ---- who hears of them. Scripts can't hold such big numbers, so they get handles as texts.

bool CreatureBuffs::WantsScript(const otherPlayerbufferStruct& buff) const {
    // Checked first, so that no list of effect types is built for a creature without scripts or
    // options.
    if (!GetLuaMethodTable() || !entityScriptOptions) return false;
    ReceivedBuff received{buff.id, {}};
    for (const otherPlayerbufferStruct_Effect& effect : buff.effects) received.effectTypes.push_back(effect.type);
    return entityScriptOptions->CheckToLua(received);
}

// The manager hears of every buff, and before the scripts do; the filter in WantsScript holds only
// for scripts. Only this event carries the caster's handle.
void CreatureBuffs::OnAddBuff(const Buff& buff) {
    EntityBuffManager::Instance().OnAddBuff(self(), buff);
    if (WantsScript(*buff))
        Raise(OnBuffEvent_i, int(BUFF_EVT_LUA_ADD), std::to_string(buff->buff_handle), buff->id, int(buff->level),
              double(buff->reset_time), std::to_string(buff->src_handle));
}
void CreatureBuffs::OnUpdateBuff(const Buff& buff) {
    EntityBuffManager::Instance().OnUpdateBuff(self(), buff);
    if (WantsScript(*buff))
        Raise(OnBuffEvent_i, int(BUFF_EVT_LUA_UPDATE), std::to_string(buff->buff_handle), buff->id, int(buff->level),
              double(buff->reset_time));
}
void CreatureBuffs::OnRemoveBuff(const Buff& buff) {
    EntityBuffManager::Instance().OnRemoveBuff(self(), buff);
    // Commands get the id, not the handle, and hear of the removal even if the scripts don't want
    // this buff.
    if (CommandModule* commands = FindModule<CommandModule>()) commands->OnRemoveBuff(buff->id);
    if (WantsScript(*buff)) Raise(OnBuffEvent_i, int(BUFF_EVT_LUA_REMOVE), std::to_string(buff->buff_handle), buff->id);
}
// No single buff is concerned, so WantsScript isn't asked and the event is raised unfiltered.
void CreatureBuffs::OnClearBuff(bool flag) {
    EntityBuffManager::Instance().OnClearBuff(handle(), flag);
    Raise(OnBuffEvent_i, int(BUFF_EVT_LUA_CLEAR), flag);
}

}  // namespace client
