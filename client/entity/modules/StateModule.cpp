#include "client/entity/modules/StateModule.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/settings/EntityCommonConfig.h"

namespace client {

std::string eAbnormalConditions::Names(uint32_t conditions) {
    std::string names;
    for (int bit = 0; bit < 32; ++bit)
        if (conditions >> bit & 1)
            names += (names.empty() ? "" : ", ") + TypeOf<eAbnormalConditions::Bit>().EnumName(int64_t(1u << bit));
    return names.empty() ? "eNone" : names;
}

void StateModule::OnRecycle() {
    m_AbnormalConditions = 0;
    m_LogicState = 0;
    m_UseSkillBattleStateCoroutine.Stop();
}

bool StateModule::CanChangeOutfitVisible() const {
    return Not(EntityDefines::entityCommonConfig().CanNotChangeOutfitVisible);
}

void StateModule::SetAbnormalCondition(uint32_t condition, bool v, bool shootEvent) {
    const uint32_t before = m_AbnormalConditions;
    m_AbnormalConditions = v ? before | condition : before & ~condition;
    if (m_AbnormalConditions != before && shootEvent) m_Owner.OnAbnormalEvent(condition, v);
}

int StateModule::logicState() const {
    if (m_Owner.isSwinScene()) return int(LogicState::Swin);
    return m_Owner.isAwakeState() ? int(LogicState::Awake) : m_LogicState;
}

}  // namespace client
