// Cooldowns of a creature's skills.
#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/skills/AttackModule.h"
#include "client/entity/skills/CreatureSkills.h"
#include "engine/core/Time.h"

namespace client {

float CreatureSkills::CommonCD() const {
    return std::max(skillBehaviorTime, m_Creature.AttackSpeed()) + 0.01f;
}
bool CreatureSkills::IsInCommonCD() const {
    return !m_SkillModule || m_SkillModule->IsInCommonCD(CommonCD());
}
bool CreatureSkills::IsInCommonCD(int skillID) const {
    return !m_SkillModule || (!SkillModel::DontCheckCommonCD(skillID) && IsInCommonCD());
}
void CreatureSkills::SetCommonCDOffset(float time) {
    if (m_SkillModule) m_SkillModule->m_CommonCDOffset = time;
}

void CreatureSkills::StartCoolDown(int skillID, double time) {
    if (const Usage usage = Own(skillID)) usage->LastUseTime = m_SkillModule->m_LastSkillUseTime = time;
}

// Starts the skill's own cooldown and, with `withCommonCD`, the one that all skills share. With a buff that removes
// cooldowns, only the shared one is started; it lasts until the server has replied.
void CreatureSkills::OnSkillUseCommandSuccess(int skillID, bool withCommonCD) {
    const Usage usage = Own(skillID);
    if (!usage) return;
    const bool waits = m_Creature.GetAbnormalCondition(eAbnormalConditions::eBuffSkillNoCD);
    const double now = Time::exactUnscaledTime();
    if (!waits) usage->LastUseTime = now;
    if (withCommonCD) m_SkillModule->m_LastSkillUseTime = waits ? double(std::numeric_limits<float>::max()) : now;
    LastUsedSkillID = skillID;
    if (m_AttackModule) m_AttackModule->CheckAndMarkUseNormalAttack(skillID);
    m_Creature.OnSkillUseSuccessEvent(skillID);
}

void CreatureSkills::OnRecvSkillUseSuccess(int skillID) {
    SetCommonCDOffset(0);
    StartCoolDown(skillID, Time::exactUnscaledTime());
}

// Seconds added after the server has refused a cast: to the cooldown that all skills share, and to the remaining
// cooldown that the server reports.
static constexpr float refusedOffset = 0.5f, answerLatency = 2;

void CreatureSkills::OnRecvSkillUseError(int skillID) {
    SetCommonCDOffset(refusedOffset);
    StartCoolDown(skillID, Time::exactUnscaledTime());
    if (m_AttackModule && Own(skillID)) m_AttackModule->CheckAndMarkUseNormalAttack(skillID);
}
void CreatureSkills::OnRecvSkillUseError(int skillID, int cd) {
    SetCommonCDOffset(refusedOffset);
    const Usage usage = Own(skillID);
    if (!usage) return;
    const double now = Time::exactUnscaledTime();
    StartCoolDown(skillID, std::min(now - usage->CDTime + cd + answerLatency, now));
    if (m_AttackModule) m_AttackModule->CheckAndMarkUseNormalAttack(skillID);
}

void CreatureSkills::OnSkillUseReset(int skillID, double time, bool withCommonCD) {
    if (!Own(skillID)) return;
    if (withCommonCD) m_SkillModule->m_LastSkillUseTime = time;
    if (std::abs(time) < 1e-6 && m_AttackModule) m_AttackModule->CheckAndResetNormalAttackQueue(skillID);
}

void CreatureSkills::SetSkillUsageCD(int skillId, float cd) {
    const Usage usage = Own(skillId);
    if (!usage) return;
    usage->LastUseTime = Time::exactUnscaledTime() - usage->CDTime + cd;
    if (cd == 0 && m_AttackModule) m_AttackModule->CheckAndResetNormalAttackQueue(skillId);
}
void Creature::SetSkillUsageCD(int skillId, float cd) {
    skills().SetSkillUsageCD(skillId, cd);
}

}  // namespace client
