// The skills that a creature has, by id and in the order in which they were added, and the skill chosen for the next
// cast.
//
//     const SkillModule::Usage usage = skills.Find(1001);
//     if (usage && !skills.IsInCommonCD(creature.CommonCD())) skills.m_UsableSkill = usage;
#pragma once

#include "client/entity/skills/SkillUsage.h"
#include "engine/core/OrderedMap.h"

namespace client {

class SkillModule {
public:
    using Usage = std::shared_ptr<SkillUsage>;

    OrderedMap<int, Usage> m_SkillUseInfo;
    Usage m_UsableSkill, m_UsableDartSkill;  // chosen for the next cast and the next dash

    // Computed by Initialize: the number of skills for each purpose, and the range of the attack with the shortest
    // range.
    int hasHealSkill = 0, hasLifeSavingSkill = 0, hasPurgeSkill = 0, hasDartSkill = 0;
    float averageAttackRange = 1;  // metres

    std::vector<int> useSkillInOrder;  // ids; empty: no fixed order
    int useSkillInOrderIndex = 0;
    int AwakeEnterSkillId = 0;

    // Start of the cooldown that all skills share, in unscaled time; 0: never.
    double m_LastSkillUseTime = 0;
    float m_CommonCDOffset = 0;  // seconds added after the server has refused a cast

    Usage Find(int id) const;
    void Remove(int id);
    void Initialize();
    // Takes over the cooldowns and the fixed order of the skills from `older`, which this list replaces.
    void Merge(const SkillModule& older);
    bool IsInCommonCD(float CommonCD) const;

private:
    void FindAttackRange();
    void CountTags(const SkillUsage& usage);
};

}  // namespace client
