#include "client/entity/casts/SkillCondition.h"

#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"
#include "client/net/eEntityType.h"
#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"

namespace client {
namespace {

using Test = bool (*)(const Creature& creature);

template <int rank>
bool IsMonsterOfRank(const Creature& creature) {
    const monsterconfig* monster = creature.IsEntityOf(TYPE_MONSTER) ? creature.monsterConfig() : nullptr;
    const monstertype* type = monster ? FindRow<monstertype>(monster->monsterType) : nullptr;
    return type && type->type == rank;
}
template <int kind>
bool IsOfKind(const Creature& creature) {
    return creature.IsEntityOf(kind);
}
bool Nobody(const Creature&) {
    return false;
}
bool IsTeammate(const Creature& creature) {
    const Creature* player = EntityManager::MainPlayer();
    return player && creature.IsEntityOf(TYPE_OTHER_PLAYER) && EntityDefines::IsSameTeam(*player, creature);
}

// The index is the number of the condition in the tables.
constexpr std::array<Test, 14> conditions{Nobody,
                                          Nobody,
                                          Nobody,
                                          IsTeammate,
                                          IsOfKind<TYPE_OTHER_PLAYER>,
                                          IsOfKind<TYPE_PET>,
                                          IsOfKind<TYPE_MONSTER>,
                                          IsMonsterOfRank<1>,
                                          IsMonsterOfRank<2>,
                                          IsMonsterOfRank<3>,
                                          IsMonsterOfRank<4>,
                                          IsMonsterOfRank<5>,
                                          Nobody,
                                          IsMonsterOfRank<8>};

}  // namespace

bool SkillCondition::CheckCondition(const Creature& creature, int skillID) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    const skillaction* action = skill ? skill->mainAction : nullptr;
    if (!action || !CheckRelation(creature, action->relation)) return false;
    const SharedList<int>& any = action->fConds;
    return any.empty() ||
           std::any_of(any.begin(), any.end(), [&](int condition) { return CheckCondition_Impl(creature, condition); });
}

bool SkillCondition::CheckRelation(const Creature& creature, int relation) {
    const Creature* player = EntityManager::MainPlayer();
    switch (relation) {
        case Anyone:
            return true;
        case Enemy:
            return player && player->IsEnemy(creature);
        case Friendly:
            return player && player->IsFriendly(creature);
        default:
            return false;
    }
}

bool SkillCondition::CheckCondition_Impl(const Creature& creature, int condition) {
    const size_t number = size_t(std::abs(int64_t(condition)));
    return number < conditions.size() && conditions[number](creature) == (condition >= 0);
}

}  // namespace client
