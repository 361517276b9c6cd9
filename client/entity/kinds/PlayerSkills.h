// Additional rules for the local player's skills: the player must be able to cast, is told why a cast is refused, and a
// skill requested during another cast is cast next.
#pragma once

#include "client/entity/skills/CreatureSkills.h"

namespace client {

class PlayerAvatar;

class PlayerSkills : public OwnSkills {
public:
    explicit PlayerSkills(PlayerAvatar& owner);
    void BeginLife() override;

    bool CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                      float targetZ) override;
    bool CommandSkillCondition(int skillID) override;
    bool CheckCommonCD(int skillID) const override;
    void OnCastAt(Creature& target, const skillconfig& skill) override;
    bool AwareTargetsInRange(const skillconfig& skill) override;

    Usage ScheduledSkill() override;
    void ScheduleSkill(int skillID) override;

private:
    PlayerAvatar& m_Player;
    int m_ScheduledSkill = -1;
    double m_ScheduledSkillSetTime = 0;  // game time
};

}  // namespace client
