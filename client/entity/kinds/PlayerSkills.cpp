#include "client/entity/kinds/PlayerSkills.h"

#include "client/entity/creature/TellGlobally.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/frame/config/OptionInterface.h"
#include "client/tables/Language.h"
#include "client/tables/SkillTables.h"
#include "engine/core/Time.h"

namespace client {

PlayerSkills::PlayerSkills(PlayerAvatar& owner) : OwnSkills(owner), m_Player(owner) {}

void PlayerSkills::BeginLife() {
    OwnSkills::BeginLife();
    m_ScheduledSkill = -1;
}

std::unique_ptr<IEntityModule> PlayerAvatarBase::NewModule(EntityModuleType kind) {
    return kind == EntityModuleType::CreatureSkills ? std::make_unique<OwnSkills>(*this) : Avatar::NewModule(kind);
}
std::unique_ptr<IEntityModule> PlayerAvatar::NewModule(EntityModuleType kind) {
    return kind == EntityModuleType::CreatureSkills ? std::make_unique<PlayerSkills>(*this)
                                                    : PlayerAvatarBase::NewModule(kind);
}

// ---- casting

bool PlayerSkills::CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                                float targetZ) {
    return CommandSkillCondition(skillID) &&
           OwnSkills::CommandSkill(skillID, skillLevel, isChainSkill, targetHandle, targetX, targetZ);
}

void PlayerSkills::OnCastAt(Creature& target, const skillconfig& skill) {
    if (skill.isHarmSkill && m_Player.IsEnemy(target)) m_Player.lastAttackedTargetHandle = target.handle();
    if (skill.isHealSkill && m_Player.IsFriendly(target)) m_Player.lastHealedTargetHandle = target.handle();
}

bool PlayerSkills::AwareTargetsInRange(const skillconfig& skill) {
    return m_Player.AwareTargetsInRange(skill);
}

// ---- checks before casting

bool PlayerSkills::CommandSkillCondition(int skillID) {
    const char* refusal = nullptr;
    if (m_Player.SwitchingWeapon)
        refusal = "skillUse_SwitchWeapon";
    else if (m_Player.IsDead())
        refusal = "skillUse_Dead";
    else if (!(IsAttack(skillID) ? m_Player.CanAttack() : m_Player.CanUseSkill()))
        refusal = "skillUse_Disabled";
    if (!refusal)
        return m_Player.CanOverrideCommand(CommandDefines::commandPrioritySetting.CastSkill, skillID) &&
               !m_Player.IsTeleporting();
    TellGlobally(GlobalEventType::SYSTEM_WARNING_MSG, {Language::Get(refusal).value_or("")});
    return false;
}

// Returns whether the cooldown that all skills share prevents this cast. After a normal attack, this cooldown only
// delays further normal attacks.
bool PlayerSkills::CheckCommonCD(int skillID) const {
    return (IsAttack(skillID) || !LastSkillIsAttack()) && IsInCommonCD(skillID);
}

// ---- a skill requested while the player is busy is cast next. Only the latest request counts, and it expires soon.

void PlayerSkills::ScheduleSkill(int skillID) {
    m_ScheduledSkill = skillID;
    m_ScheduledSkillSetTime = Time::exactTime();
}

PlayerSkills::Usage PlayerSkills::ScheduledSkill() {
    if (Time::exactTime() - m_ScheduledSkillSetTime > OptionInterface::PlayerAI_ScheduleSkillLife)
        m_ScheduledSkill = -1;
    return m_ScheduledSkill > 0 ? FindUsableSkill(m_ScheduledSkill) : nullptr;
}

}  // namespace client
