// Whom a skill is meant for, and whom its blows may hit.
//
//     if (SkillCondition::CheckCondition(wolf, 1001)) ...
//     CollideFilterCondition filter = SkillCondition::GetCollideFilterCondition(hero, *skill, includeSelf);
//     search.DoCollide(ColliderType::eCircle, filter, CollideSort::Distance, hits, filter.targetMax);
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"

namespace client {

// One search's own: whoever is asked about a creature may begin another.
struct CollideFilterCondition final : ICollideFilterCondition {
    int flag = 0;  // camps and kinds; one in common is enough
    bool ignoreDead = true, ignoreSelf = true;
    float mainEntHeight = 0;
    uint32_t serverTeamID = 0;  // when not 0, only its members are hit of these camps:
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

    // Everybody is hit, and all of them are told to the server.
    static inline bool awalysSendAllTargets = false;

    static bool CheckCondition(const Creature& creature, int skillID);
    static bool CheckRelation(const Creature& creature, int relation);
    // A negative one holds when the positive doesn't.
    static bool CheckCondition_Impl(const Creature& creature, int condition);

    // `includeSelf`: the caster is hit, too; whoever searches adds him.
    static CollideFilterCondition GetCollideFilterCondition(Creature& caster, skillconfig& skill, bool& includeSelf);
    static CollideFilterCondition GetCollideFilterCondition(const Creature& caster, int camps, bool ignoreDead,
                                                            bool ignoreSelf, uint32_t teamID, int targetMax);
};

}  // namespace client
