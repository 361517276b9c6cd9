// A skill that is asked for while the player is busy comes next. Only the last one counts, and not for long.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/core/Time.h"

namespace client {

void PlayerAvatar::ScheduleSkill(int skillID) {
    m_ScheduledSkill = skillID;
    m_ScheduledSkillSetTime = Time::exactTime();
}

std::shared_ptr<SkillUsage> PlayerAvatar::ScheduledSkill() {
    if (Time::exactTime() - m_ScheduledSkillSetTime > OptionInterface::PlayerAI_ScheduleSkillLife)
        m_ScheduledSkill = -1;
    return m_ScheduledSkill > 0 ? FindUsableSkill(m_ScheduledSkill) : nullptr;
}

}  // namespace client
