// Table data about skills.
//
//     if (skillconfig* skill = SkillModel::GetSkill(1001)) ...
//     if (SkillModel::IsHealer(usage.AITags[0])) ...
#pragma once

#include "client/tables/ActionTables.h"
#include "client/tables/SkillTables.h"

namespace client {

class SkillModel {
public:
    static constexpr int AIHealTag = 10, AIPurgeTag = 14, AITeleportTag = 20, AIDartTag = 22;
    static inline const std::vector<int> s_AIHealTags{AIHealTag}, s_AILiveSavingTags{11, 12},
        s_AITeleportTags{AITeleportTag}, s_AIHarmTags{1, 2, AIDartTag}, s_AIPurgeTags{AIPurgeTag},
        s_AIDartTags{AIDartTag};

    static bool IsHealer(int tag) { return tag == AIHealTag; }
    static bool IsLifeSavingSkill(int tag) { return tag == 11 || tag == 12; }
    static bool IsPurgeSkill(int tag) { return tag == AIPurgeTag; }
    static bool IsDart(int tag) { return tag == AIDartTag; }

    // Return the row with this id, or null if the id is unknown.
    static skillconfig* GetSkill(int id);
    static skillaction* GetSkillAction(int id);
    static skilllookup* GetSkillLookup(int id);
    static int GetSkillMaxLevel(int id);
    static bool DontCheckCommonCD(int id);
    // Command priorities before and during the skill. -1 if the skill has none.
    static int GetSkillPreUsePriority(int id) { return GetSkillPriority(id, 0); }
    static int GetSkillUsingPriority(int id) { return GetSkillPriority(id, 1); }

    static bool IsAttackResultType(int resultType);
    static bool IsBuffAttackResultType(int resultType);
    // Returns whether skills of this class determine how near a creature goes to its target. If so, sets `range` to the
    // share of the skill's reach at which the creature stops.
    static bool IsSkillClassForCastRange(int skillClass, float& range);

    static std::string GetSkillConditionName(int id);
    static std::string GetSkillAttrName(int id);

    // Provides the functions that the skill tables need from the game. Must be called before the first row is read.
    static void ProvideTables();

private:
    static int GetSkillPriority(int id, size_t index);
    static const skill_common_config& Common();
};

}  // namespace client
