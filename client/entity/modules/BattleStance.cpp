// Who casts takes his battle stance, and leaves it some time after his last cast.
#include "client/entity/creature/Creature.h"
#include "client/entity/modules/StateModule.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "engine/math/Random.h"

namespace client {

static const EntityBooleanOperation* BattleStateOf(int kind) {
    const auto& states = EntityDefines::entityCommonConfig().UseSkillSwitchBattleState;
    const auto found = states.find(kind);
    return found == states.end() ? nullptr : &found->second;
}

void StateModule::OnUseSkill() {
    const EntityBooleanOperation* battle = BattleStateOf(m_Owner.entityType());
    if (!battle) return;
    m_UseSkillBattleStateCoroutine.Stop();
    battle->OnTrue(m_Owner, EntityDefines::entityCommonConfig());
    m_UseSkillBattleStateCoroutine = m_Owner.StartSequence(LeaveBattle(&m_Owner, m_Owner.entityType()));
}

// While the server has it in battle, it stays there.
Sequence StateModule::LeaveBattle(Ref<Creature> owner, int kind) {
    const std::vector<int> delay = BattleStateOf(kind)->delay;
    const int seconds = delay.empty() ? 0 : delay.size() == 1 ? delay[0] : Random::Shared().Range(delay[0], delay[1]);
    co_await Seconds(float(std::max(seconds, 1)));
    while (owner && owner->IsNetworkStateBattle()) co_await Seconds(1);
    const EntityBooleanOperation* battle = BattleStateOf(kind);
    if (owner && battle) battle->OnFalse(*owner, EntityDefines::entityCommonConfig());
}

}  // namespace client
