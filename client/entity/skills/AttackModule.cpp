// Decides which normal attack comes next, and after which pause the chain starts again with the first one.
#include "client/entity/skills/AttackModule.h"
#include "client/frame/config/OptionInterface.h"

namespace client {

int AttackModule::GetNormalAttackID(const SkillModule& skills) {
    if (m_NormalAttackIDList.empty()) return -1;
    if (size_t(m_NextAttack) >= m_NormalAttackIDList.size()) m_NextAttack = 0;  // the list has become shorter
    const SkillModule::Usage next = skills.Find(m_NormalAttackIDList[size_t(m_NextAttack)]);
    if (!next) return -1;
    const double breakTime = next->CDTime + OptionInterface::PlayerSkill_BreakToFirstNormalAttack;
    if (m_AttackStartTime > 0 && Time::exactUnscaledTime() - m_AttackStartTime > breakTime) m_NextAttack = 0;
    return m_NormalAttackIDList[size_t(m_NextAttack)];
}

bool AttackModule::IsAttack(int id) const {
    return std::find(m_NormalAttackIDList.begin(), m_NormalAttackIDList.end(), id) != m_NormalAttackIDList.end();
}

void AttackModule::CheckAndMarkUseNormalAttack(int id) {
    if (!IsAttack(id)) return;
    m_AttackStartTime = Time::exactUnscaledTime();
    m_NextAttack = (m_NextAttack + 1) % int(m_NormalAttackIDList.size());
}

void AttackModule::CheckAndResetNormalAttackQueue(int id) {
    if (!IsAttack(id)) return;
    m_AttackStartTime = 0;
    m_NextAttack = 0;
}

}  // namespace client
