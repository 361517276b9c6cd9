// The skills that a creature has, by id and in the order in which they came, and the one that it casts next.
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
    Usage m_UsableSkill, m_UsableDartSkill;  // for the next cast, and for the next dash

    // What Initialize finds among them: how many are meant for these, and how far the shortest of its attacks reaches.
    int hasHealSkill = 0, hasLifeSavingSkill = 0, hasPurgeSkill = 0, hasDartSkill = 0;
    float averageAttackRange = 1;  // metres

    std::vector<int> useSkillInOrder;  // ids; empty: none is set
    int useSkillInOrderIndex = 0;
    int AwakeEnterSkillId = 0;

    // All cool down together for a while. Unscaled time; 0: never.
    double m_LastSkillUseTime = 0;
    float m_CommonCDOffset = 0;  // seconds that the server's refusals add

    Usage Find(int id) const;
    void Remove(int id);
    void Initialize();
    // Takes the cool-downs over from an older list, and the order that was set for it.
    void Merge(const SkillModule& older);
    bool IsInCommonCD(float CommonCD) const;

private:
    void FindAttackRange();
    void CountTags(const SkillUsage& usage);
};

}  // namespace client
