// Checks whom a skill can target, and which creatures it can hit.
//
//     if (SkillCondition::CheckCondition(wolf, 1001)) ...
//     CollideFilterCondition filter = SkillCondition::GetCollideFilterCondition(hero, *skill, includeSelf);
//     search.DoCollide(ColliderType::eCircle, filter, CollideSort::Distance, hits, filter.targetMax);
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"

namespace client {

// Decides which creatures a search finds. Each search needs a filter of its own, because checking a creature may start
// another search.
struct CollideFilterCondition final : ICollideFilterCondition {
    int flag = 0;  // mask of camps and entity types; a creature that matches any bit can be hit
    bool ignoreDead = true, ignoreSelf = true;
    float mainEntHeight = 0;
    // If this isn't 0, creatures of the camps in `teamCamps` are only hit if they belong to this team.
    uint32_t serverTeamID = 0;
    int teamCamps = 0;
    int targetMax = -1;

    int collider2DFlag() const override { return flag; }
    void SetCollider2DFlag(int value) override { flag = value; }
    bool IsNotCollidable(Creature& searcher, Creature& candidate) override;
    void OnFilterResult(std::vector<CollideInfo>& hits) override;
};

class SkillCondition {
public:
    enum SkillTargetRelation { Anyone = 0, Enemy = 1, Friendly = 2, Teammate = 3, MySelf = 4 };

    // If true, skills hit every creature in their area, whatever its camp and without the skill's limit on targets.
    static inline bool awalysSendAllTargets = false;

    static bool CheckCondition(const Creature& creature, int skillID);
    static bool CheckRelation(const Creature& creature, int relation);
    // A negative `condition` negates the positive one: -5 is true where 5 is false.
    static bool CheckCondition_Impl(const Creature& creature, int condition);

    // Returns a filter for the creatures that the skill can hit. If the caster is hit, too, sets `includeSelf`; the
    // caller must then add the caster to the results.
    static CollideFilterCondition GetCollideFilterCondition(Creature& caster, skillconfig& skill, bool& includeSelf);
    static CollideFilterCondition GetCollideFilterCondition(const Creature& caster, int camps, bool ignoreDead,
                                                            bool ignoreSelf, uint32_t teamID, int targetMax);
};

}  // namespace client
