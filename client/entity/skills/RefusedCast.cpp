// The server refuses a cast: how long the creature waits until it tries again.
#include "client/entity/creature/Creature.h"
#include "client/entity/skills/AttackModule.h"

namespace client {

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

}  // namespace client
