// What depends on the level of a skill: its cost in mana and health, its charge time and its cooldown.
#include "client/tables/SkillTables.h"
#include "client/tables/SkillUnits.h"

namespace client {
namespace {

// Returns the entry at `index`, or the last one if the list is shorter.
template <class T>
const T& AtOrLast(const SharedList<T>& list, int index) {
    return list[std::min<size_t>(std::max(index, 0), list.size() - 1)];
}

}  // namespace

eCastSkillCondition skillconfig::CheckCost(int level, uint64_t hp, uint32_t mp) const {
    if (!selfConds) return eCastSkillCondition::eNone;
    for (const SharedList<int>& condition : AtOrLast(selfConds, level)) {
        if (condition.size() < 4 || condition[3] <= 0) continue;
        auto kind = static_cast<eCastSkillCondition>(condition[0]);
        int64_t amount = condition[1];
        // `hp` is unsigned: a negative amount would become huge.
        if (kind == eCastSkillCondition::eHPValue && amount > 0 && hp < static_cast<uint64_t>(amount)) return kind;
        if (kind == eCastSkillCondition::eMPValue && mp < amount) return kind;
    }
    return eCastSkillCondition::eNone;
}

int skillconfig::GetCDTime(int level) const {
    if (!cooldownTime) return 0;
    return cooldownTime[level >= 0 && static_cast<size_t>(level) < cooldownTime.size() ? level : 0];
}

float skillconfig::GetChargeTime(int level) const {
    return spellTime ? AtOrLast(spellTime, level - 1) * TOSEC : 0;
}

void skillconfig::ParseChargeTime(std::vector<chargedSkillInfo>& list, int level) const {
    float stage = GetChargeTime(level), due = stage;
    list.push_back({id, due});
    for (int next : spellSkill) list.push_back({next, due += stage});
}

}  // namespace client
