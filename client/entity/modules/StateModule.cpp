#include "client/entity/modules/StateModule.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "engine/math/Random.h"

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

bool StateModule::CanWalk() const {
    return Not(EntityDefines::entityCommonConfig().CanNotMoveFlag);
}

bool StateModule::CanUseSkill() const {
    return Not(EntityDefines::entityCommonConfig().CanNotCastFlag);
}

bool StateModule::CanAttack() const {
    return Not(EntityDefines::entityCommonConfig().CanNotAttackFlag);
}

// ---- battle state: entered when the creature casts a skill, left some time after its last cast

static const EntityBooleanOperation* BattleStateOf(int kind) {
    const auto& states = EntityDefines::entityCommonConfig().UseSkillSwitchBattleState;
    const auto found = states.find(eEntityType(kind));
    return found == states.end() ? nullptr : &found->second;
}

void StateModule::OnUseSkill() {
    const EntityBooleanOperation* battle = BattleStateOf(m_Owner.entityType());
    if (!battle) return;
    m_UseSkillBattleStateCoroutine.Stop();
    battle->OnTrue(m_Owner, EntityDefines::entityCommonConfig());
    m_UseSkillBattleStateCoroutine = m_Owner.StartSequence(LeaveBattle(&m_Owner, m_Owner.entityType()));
}

// Leaves the battle state after the configured delay, but not while the server says that the creature is in battle.
Sequence StateModule::LeaveBattle(Ref<Creature> owner, int kind) {
    const std::vector<int> delay = BattleStateOf(kind)->delay;
    const int seconds = delay.empty() ? 0 : delay.size() == 1 ? delay[0] : Random::Shared().Range(delay[0], delay[1]);
    co_await Seconds(float(std::max(seconds, 1)));
    while (owner && owner->IsNetworkStateBattle()) co_await Seconds(1);
    const EntityBooleanOperation* battle = BattleStateOf(kind);
    if (owner && battle) battle->OnFalse(*owner, EntityDefines::entityCommonConfig());
}

}  // namespace client
