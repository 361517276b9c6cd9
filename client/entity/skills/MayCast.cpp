// Whether a creature may cast a skill now, and what the player reads if not.
#include "client/action/skill/SkillCondition.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/skills/AttackModule.h"
#include "client/frame/MsgDispatcher.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/tables/Language.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"

namespace client {
namespace {

struct Refusal {
    const char* text;  // a key
    int conditions = 0;
};

std::optional<Refusal> WhatIsMissing(const Creature& creature, const SkillUsage& usage) {
    const skillconfig& skill = *usage.config;
    // Clamped before the cast to unsigned, where health below zero would look like an enormous
    // amount.
    const auto hp = uint64_t(std::max<int64_t>(creature.HP(), 0));
    const auto mp = uint32_t(std::clamp<int64_t>(creature.MP(), 0, std::numeric_limits<uint32_t>::max()));
    // CheckCost counts levels from 0, so level 1 passes 0; the lower bound keeps level 0 from
    // passing -1.
    const eCastSkillCondition cost = skill.CheckCost(std::max(usage.Level - 1, 0), hp, mp);
    if (cost == eCastSkillCondition::eHPValue || cost == eCastSkillCondition::eHPPercent)
        return Refusal{"skillUse_NoHP"};
    if (cost != eCastSkillCondition::eNone) return Refusal{"skillUse_NoMP"};
    if (skill.moveDis >= 1 && !creature.CanWalk()) return Refusal{"skillUse_cantMove"};
    const int conditions = GameConfigAsset::globalConfig().SpecialBuffCond(creature.CheckAbnormalCondition(~0u));
    // The skill needs just one of the active conditions in its mask: conditions 5 and mask 4 share
    // bit 4 and pass, mask 2 shares none.
    if (conditions != 0 && (conditions & skill.specialBuffCond) == 0) return Refusal{"skillUse_cantUse", conditions};
    return std::nullopt;
}

void Warn(const Refusal& refusal) {
    // A key without a text gives an empty message instead of an error.
    MsgDispatcher::Parms parms{Language::Get(refusal.text).value_or("")};
    if (refusal.conditions != 0) parms.push_back(refusal.conditions);
    TellGlobally(GlobalEventType::SYSTEM_WARNING_MSG, parms);
}

}  // namespace

// ---- the skill: is it ready, is there health and mana for it

bool CreatureSkills::IsSkillUsable(const SkillUsage& usage, bool logError) {
    std::optional<Refusal> refusal;
    if (!usage.enabled)
        refusal = {"skillUse_cantUse"};
    else if (usage.IsInCoolDown(Time::exactUnscaledTime()))
        refusal = {"skillUse_CoolDown"};
    else if (m_IsSkillUsableLuaFunc)
        return m_IsSkillUsableLuaFunc(usage.ID, usage.Level, CheckAbnormalCondition(~0u));
    else
        refusal = WhatIsMissing(self(), usage);
    // Reached only without a Lua verdict, which returns earlier and therefore stays silent.
    if (refusal && logError) Warn(*refusal);
    return !refusal;
}

// ---- the player: he must be free for it

static bool IsAttack(const PlayerAvatar& player, int skillID) {
    return player.m_AttackModule && player.m_AttackModule->IsAttack(skillID);
}

// The first reason that applies is shown: switching weapons, then death, then being disabled. For
// the last one, normal attacks depend on CanAttack and other skills on CanUseSkill, so one kind
// can be blocked while the other still works.
bool PlayerAvatar::CommandSkillCondition(int skillID) {
    const char* refusal = nullptr;
    if (SwitchingWeapon)
        refusal = "skillUse_SwitchWeapon";
    else if (IsDead())
        refusal = "skillUse_Dead";
    else if (!(IsAttack(*this, skillID) ? CanAttack() : CanUseSkill()))
        refusal = "skillUse_Disabled";
    // A refusal because of the current command or a teleport gives no message, unlike the three
    // reasons above.
    if (!refusal)
        return CanOverrideCommand(CommandDefines::commandPrioritySetting.CastSkill, skillID) && !IsTeleporting();
    TellGlobally(GlobalEventType::SYSTEM_WARNING_MSG, {Language::Get(refusal).value_or("")});
    return false;
}

// A skill may follow an attack at once.
bool PlayerAvatar::CheckCommonCD(int skillID) const {
    // True means that the skill must wait. After an attack, another skill gets false without a
    // look at the shared cooldown. An attack after an attack, or a skill after a skill, still has
    // to wait for it.
    return (IsAttack(*this, skillID) || !LastSkillIsAttack()) && IsInCommonCD(skillID);
}

}  // namespace client
