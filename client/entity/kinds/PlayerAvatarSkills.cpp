// The local player's skills: whether he may cast one now, and which comes next.
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/skills/AttackModule.h"
#include "client/frame/config/OptionInterface.h"
#include "client/tables/Language.h"
#include "client/tables/SkillTables.h"
#include "engine/core/Time.h"

namespace client {

// ---- casting one

bool PlayerAvatar::CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                                float targetZ) {
    return CommandSkillCondition(skillID) &&
           PlayerAvatarBase::CommandSkill(skillID, skillLevel, isChainSkill, targetHandle, targetX, targetZ);
}

void PlayerAvatar::OnCastAt(Creature& target, const skillconfig& skill) {
    if (skill.isHarmSkill && IsEnemy(target)) lastAttackedTargetHandle = target.handle();
    if (skill.isHealSkill && IsFriendly(target)) lastHealedTargetHandle = target.handle();
}

// ---- whether he may

static bool IsAttack(const PlayerAvatar& player, int skillID) {
    return player.m_AttackModule && player.m_AttackModule->IsAttack(skillID);
}

// He must be free for it. He reads what keeps him.
bool PlayerAvatar::CommandSkillCondition(int skillID) {
    const char* refusal = nullptr;
    if (SwitchingWeapon)
        refusal = "skillUse_SwitchWeapon";
    else if (IsDead())
        refusal = "skillUse_Dead";
    else if (!(IsAttack(*this, skillID) ? CanAttack() : CanUseSkill()))
        refusal = "skillUse_Disabled";
    if (!refusal)
        return CanOverrideCommand(CommandDefines::commandPrioritySetting.CastSkill, skillID) && !IsTeleporting();
    TellGlobally(GlobalEventType::SYSTEM_WARNING_MSG, {Language::Get(refusal).value_or("")});
    return false;
}

// A skill may follow an attack at once.
bool PlayerAvatar::CheckCommonCD(int skillID) const {
    return (IsAttack(*this, skillID) || !LastSkillIsAttack()) && IsInCommonCD(skillID);
}

// ---- one that he asks for while he is busy comes next. Only the last one counts, and not for long.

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
