#include "client/action/skill/SkillCondition.h"

#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityDefines.h"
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
    const auto* player = dynamic_cast<const Creature*>(PlayerAvatarControl::playerAvatar());
    return player && creature.IsEntityOf(TYPE_OTHER_PLAYER) && EntityDefines::IsSameTeam(*player, creature);
}

// By the numbers that tables use.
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
    const ICreature* player = PlayerAvatarControl::playerAvatar();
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

CollideFilterCondition SkillCondition::GetCollideFilterCondition(Creature& caster, skillconfig& skill,
                                                                 bool& includeSelf) {
    includeSelf = true;
    if (awalysSendAllTargets)
        return GetCollideFilterCondition(caster, std::numeric_limits<int>::max(), true, true, 0, -1);
    const std::vector<int>& relations = skill.relations();
    if (std::find(relations.begin(), relations.end(), Anyone) != relations.end())
        return GetCollideFilterCondition(caster, EntityDefines::CampMaskValue, true, true, 0, skill.targetMax());
    const int enemies = EntityDefines::GetEntityEnemyCamp(caster.campValue()),
              friends = EntityDefines::GetEntityNeutralOrFriendlyCamp(caster.campValue());
    auto meant = [&](int relation) {
        return std::find(relations.begin(), relations.end(), relation) != relations.end();
    };
    includeSelf = meant(Friendly) || meant(Teammate) || meant(MySelf);
    const int camps = (meant(Enemy) ? enemies : 0) | (meant(Friendly) || meant(Teammate) ? friends : 0);
    const uint32_t team = meant(Teammate) && !meant(Friendly) ? caster.serverTeamID() : 0;
    CollideFilterCondition filter = GetCollideFilterCondition(caster, camps, true, true, team, skill.targetMax());
    filter.teamCamps = friends;
    return filter;
}

CollideFilterCondition SkillCondition::GetCollideFilterCondition(const Creature& caster, int camps, bool ignoreDead,
                                                                 bool ignoreSelf, uint32_t teamID, int targetMax) {
    CollideFilterCondition filter;
    filter.flag = camps;
    filter.ignoreDead = ignoreDead;
    filter.ignoreSelf = ignoreSelf;
    filter.mainEntHeight = caster.GetPosition3D().y;
    filter.serverTeamID = teamID;
    filter.targetMax = targetMax;
    return filter;
}

bool CollideFilterCondition::IsNotCollidable(Creature& searcher, Creature& candidate) {
    return EntityDefines::IsNotCollidable(searcher, candidate, flag, ignoreDead, ignoreSelf, mainEntHeight,
                                          EntityDefines::SkillCollideHeight);
}

void CollideFilterCondition::OnFilterResult(std::vector<CollideInfo>& hits) {
    if (serverTeamID == 0) return;
    std::erase_if(hits, [&](const CollideInfo& hit) {
        return hit.entity->IsCollider2DLogicFlag(teamCamps) && hit.entity->serverTeamID() != serverTeamID;
    });
}

// ---- who can be hit at all: nobody who is dead, out of reach above or below, or not to be selected

bool EntityDefines::IsNotCollidable(Creature& mainEnt, const Creature& ent, int inputFlag, bool ignoreDead,
                                    bool ignoreSelf, float mainEntHeight, float SkillCollideHeight) {
    if (!ent.IsCollider2DLogicFlag(inputFlag) || (ignoreDead && ent.IsDead()) || (ignoreSelf && &ent == &mainEnt) ||
        !ent.IsSelectable() || mainEnt.OnCheckIsNotCollidable(ent))
        return true;
    return std::abs(ent.GetPosition3D().y - mainEntHeight) > SkillCollideHeight;
}
bool EntityDefines::IsEnemyNotCollidable(Creature& mainEnt, const Creature& ent, int inputFlag, bool ignoreDead,
                                         bool ignoreSelf, float mainEntHeight, float SkillCollideHeight) {
    return IsNotCollidable(mainEnt, ent, inputFlag, ignoreDead, ignoreSelf, mainEntHeight, SkillCollideHeight) ||
           IsNotAttackable(mainEnt, ent);
}

}  // namespace client
