#include "client/entity/models/SkillModel.h"

#include "client/tables/Language.h"
#include "client/tables/SharedTable.h"
#include "client/tables/TableHost.h"

namespace client {

skillconfig* SkillModel::GetSkill(int id) {
    return FindRow<skillconfig>(id);
}
skillaction* SkillModel::GetSkillAction(int id) {
    return FindRow<skillaction>(id);
}
skilllookup* SkillModel::GetSkillLookup(int id) {
    return FindRow<skilllookup>(id);
}

int SkillModel::GetSkillMaxLevel(int id) {
    const skillconfig* skill = GetSkill(id);
    return skill ? skill->maxLv : 0;
}
bool SkillModel::DontCheckCommonCD(int id) {
    const skillconfig* skill = GetSkill(id);
    return skill && skill->DontCheckCommonCD();
}
int SkillModel::GetSkillPriority(int id, size_t index) {
    const skillconfig* skill = GetSkill(id);
    SharedList<int> priorities;
    return skill && skill->GetSkillPriority(priorities) && index < priorities.size() ? priorities[index] : -1;
}

const skill_common_config& SkillModel::Common() {
    static const skill_common_config none;
    const skill_common_config* row = FindRow<skill_common_config>(0);
    return row ? *row : none;
}

static bool Holds(const SharedList<int>& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}
bool SkillModel::IsAttackResultType(int resultType) {
    return Holds(Common().skillActionResultTypeAttack, resultType);
}
bool SkillModel::IsBuffAttackResultType(int resultType) {
    return Holds(Common().skillActionResultTypeBuff, resultType);
}

bool SkillModel::IsSkillClassForCastRange(int skillClass, float& range) {
    const SharedList<int>& pairs = Common().skillClassForAttackRange;  // pairs: skill class, percentage of the reach
    for (size_t i = 0; i + 1 < pairs.size(); i += 2) {
        if (pairs[i] != skillClass) continue;
        range = float(pairs[i + 1]) / 100;
        return true;
    }
    return false;
}

std::string SkillModel::GetSkillConditionName(int id) {
    return Language::Get(fmt::format("skillConditionName_{}", id)).value_or("");
}
std::string SkillModel::GetSkillAttrName(int id) {
    return Language::Get(fmt::format("tips_skillAttrName_{}", id)).value_or("");
}

void SkillModel::ProvideTables() {
    TableHost::s_AIHarmTags = s_AIHarmTags;
    TableHost::s_AIHealTags = s_AIHealTags;
    TableHost::AICastAndAffectDistanceScale = 1;
    TableHost::AICastAndAffectDistanceOffest = 1;
    TableHost::AICastAndAffectDistanceMin = 1;
}

}  // namespace client
