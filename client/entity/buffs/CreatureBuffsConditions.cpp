// What buffs forbid a creature: walking, casting, attacking, being selected. Commands that become forbidden are
// stopped.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/modules/StateModule.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SharedTable.h"

namespace client {

// ---- evaluating the buffs. Only creatures with an AI get conditions, such as "can't walk".

void CreatureBuffs::UpdateBuffLogic() {
    StateModule* state = m_Creature.AIState() ? m_Creature.stateModule() : nullptr;
    const uint32_t before = state ? state->AbnormalConditions() : 0;
    bool isSelectable = true;
    if (state) state->ClearAbnormalCondition(BufferModel::buffEffect2AbnormalClearFlag());
    if (const BuffList* buffs = Buffs())
        for (const Buff& buff : *buffs)
            for (const otherPlayerbufferStruct_Effect& effect : buff->effects) {
                const buff_effect_extra_prop* extra = BufferModel::GetEffectExtraProp(effect.type);
                if (!extra) continue;
                if (state && extra->abnormalFlag > 0)
                    state->SetAbnormalCondition(uint32_t(extra->abnormalFlag), true, false);
                isSelectable &= !extra->disableSelection;
            }
    const uint32_t now = state ? state->AbnormalConditions() : 0;
    m_Creature.SetSelectable(Creature::eIsSelectable::eSelectableWithBuff, isSelectable, true);
    if (IsTurningForbidden())
        keepsDirection_.Set(m_Creature.SupportChangeDirAnimation, false);
    else
        keepsDirection_.End();
    if (now == before) return;
    OnAbnormalConditionChanged();
    for (int bit = 0; bit < 31; ++bit)
        if (const uint32_t condition = 1u << bit; (now ^ before) & condition)
            m_Creature.OnAbnormalEvent(condition, now & condition);
}

void CreatureBuffs::OnAbnormalConditionChanged() {
    if (m_Creature.IsDead()) return;
    if (!m_Creature.CanWalk()) m_Creature.StopMoveCommand(false);
    if (!m_Creature.CanUseSkill() && m_Creature.RunningSkillCommand()) m_Creature.StopMainCommand();
}

bool CreatureBuffs::IsTurningForbidden() const {
    const BuffList* buffs = Buffs();
    return buffs && std::any_of(buffs->begin(), buffs->end(), [](const Buff& each) {
               const buffconfig* config = FindRow<buffconfig>(each->id);
               return config && config->disableTurn == 1;
           });
}

}  // namespace client
