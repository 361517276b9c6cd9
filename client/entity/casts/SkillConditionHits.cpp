// Decides which creatures a skill can hit: those of the right camps and teams. Excludes creatures that are dead, much
// higher or lower, or not selectable, and enemies that can't be attacked.
#include "client/entity/casts/SkillCondition.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

CollideFilterCondition SkillCondition::GetCollideFilterCondition(Creature& caster, skillconfig& skill,
                                                                 bool& includeSelf) {
    // Both early returns leave this true. All filters made here ignore the searcher itself, so
    // only this flag tells the caller to add the caster.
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
    // MySelf adds no camp. A skill with only that relation gets mask 0, and the caster is reported
    // through `includeSelf` alone.
    const int camps = (meant(Enemy) ? enemies : 0) | (meant(Friendly) || meant(Teammate) ? friends : 0);
    // Friendly is the wider relation, so the team narrows the hits only without it: relations 2
    // and 3 together give 0, relation 3 alone gives the caster's team.
    const uint32_t team = meant(Teammate) && !meant(Friendly) ? caster.serverTeamID() : 0;
    CollideFilterCondition filter = GetCollideFilterCondition(caster, camps, true, true, team, skill.targetMax());
    // Keeps the team check away from enemies. With relations 1 and 3, enemies stay in the results
    // although their team differs from the caster's.
    filter.teamCamps = friends;
    return filter;
}

CollideFilterCondition SkillCondition::GetCollideFilterCondition(const Creature& caster, int camps, bool ignoreDead,
                                                                 bool ignoreSelf, uint32_t teamID, int targetMax) {
    CollideFilterCondition filter;
    filter.flag = camps;
    filter.ignoreDead = ignoreDead;
    filter.ignoreSelf = ignoreSelf;
    // The height is copied, so a filter that is kept while the caster moves still compares with
    // the old height.
    filter.mainEntHeight = caster.GetPosition3D().y;
    filter.serverTeamID = teamID;
    filter.targetMax = targetMax;
    return filter;
}

bool CollideFilterCondition::IsNotCollidable(Creature& searcher, Creature& candidate) {
    const auto cannotBeHit =
        searcher.IsEnemy(candidate) ? EntityDefines::IsEnemyNotCollidable : EntityDefines::IsNotCollidable;
    return cannotBeHit(searcher, candidate, flag, ignoreDead, ignoreSelf, mainEntHeight,
                       EntityDefines::SkillCollideHeight);
}

void CollideFilterCondition::OnFilterResult(std::vector<CollideInfo>& hits) {
    // Team 0 means that there is no team to compare with, so the hits stay as they are.
    if (serverTeamID == 0) return;
    std::erase_if(hits, [&](const CollideInfo& hit) {
        return hit.entity->IsCollider2DLogicFlag(teamCamps) && hit.entity->serverTeamID() != serverTeamID;
    });
}

}  // namespace client
