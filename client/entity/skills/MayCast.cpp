// Whether the player's hero may cast a skill now, and what he reads if not.
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/skills/AttackModule.h"
#include "client/tables/Language.h"

namespace client {

static bool IsAttack(const PlayerAvatar& player, int skillID) {
    return player.m_AttackModule && player.m_AttackModule->IsAttack(skillID);
}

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

}  // namespace client
