#include "client/entity/skills/SkillModule.h"

#include "client/entity/models/SkillModel.h"

namespace client {

SkillModule::Usage SkillModule::Find(int id) const {
    const Usage* usage = m_SkillUseInfo.Find(id);
    return usage ? *usage : nullptr;
}

// Also clears the chosen skills if the removed one is among them.
void SkillModule::Remove(int id) {
    for (Usage* chosen : {&m_UsableSkill, &m_UsableDartSkill})
        if (*chosen && (*chosen)->ID == id) chosen->reset();
    m_SkillUseInfo.Remove(id);
}

void SkillModule::Initialize() {
    hasHealSkill = hasLifeSavingSkill = hasPurgeSkill = hasDartSkill = 0;
    for (auto& [id, usage] : m_SkillUseInfo)
        if (usage->slotType != SkillSlotType::eAttack) CountTags(*usage);
    FindAttackRange();
}

void SkillModule::CountTags(const SkillUsage& usage) {
    for (int tag : usage.AITags) {
        if (SkillModel::IsHealer(tag))
            ++hasHealSkill;
        else if (SkillModel::IsPurgeSkill(tag))
            ++hasPurgeSkill;
        else if (SkillModel::IsLifeSavingSkill(tag))
            ++hasLifeSavingSkill;
        else if (SkillModel::IsDart(tag))
            ++hasDartSkill;
    }
}

// Computes `averageAttackRange` from the skill with the shortest range. Only some classes of skills are considered,
// each with a factor. If several skills have the shortest range, the last one decides.
void SkillModule::FindAttackRange() {
    float shortest = std::numeric_limits<float>::max();
    averageAttackRange = 1;
    for (auto& [id, usage] : m_SkillUseInfo) {
        float factor = 0;
        if (!SkillModel::IsSkillClassForCastRange(usage->config->skillClass, factor)) continue;
        if (usage->AICastAndAffectDistance > shortest) continue;
        shortest = usage->AICastAndAffectDistance;
        averageAttackRange = std::max(shortest * factor, 1.0f);
    }
}

void SkillModule::Merge(const SkillModule& older) {
    m_LastSkillUseTime = older.m_LastSkillUseTime;
    m_CommonCDOffset = older.m_CommonCDOffset;
    useSkillInOrder = older.useSkillInOrder;
    useSkillInOrderIndex = older.useSkillInOrderIndex;
    for (auto& [id, usage] : m_SkillUseInfo)
        if (const Usage known = older.Find(id)) usage->LastUseTime = known->LastUseTime;
}

bool SkillModule::IsInCommonCD(float CommonCD) const {
    return m_LastSkillUseTime != 0 && Time::exactUnscaledTime() - m_LastSkillUseTime < m_CommonCDOffset + CommonCD;
}

}  // namespace client
