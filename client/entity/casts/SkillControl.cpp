/*
 * Turns a request into a running cast and maintains the SkillUsage records on which casts depend.
 * The slot functions only build a Wish; PlayerUseSkill then runs through the checks, and the first
 * that fails ends the request. After them it hands the usage to the creature's skills and starts
 * it. The records come from CreateSkillUsage, which copies table values, and UpdateEntitySkill,
 * which applies the server's level, cooldown and priority.
 */
#include "client/entity/casts/SkillControl.h"

#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/IEntityWorld.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace client {

// ---- skills requested by the player

std::optional<float> SkillControl::PlayerUseSkill(Creature& player, const Wish& wish) {
    if (!player.skills().CommandSkillCondition(wish.skillID)) return std::nullopt;
    const std::shared_ptr<SkillUsage> usage = player.skills().FindUsableSkill(wish.skillID);
    if (!usage || !player.skills().IsSkillUsable(*usage, wish.logError)) return std::nullopt;
    const skillconfig* skill = SkillModel::GetSkill(wish.skillID);
    if (!skill) return std::nullopt;
    // This can clear the player's selected target as a side effect, even if the skill needs no
    // target or the cast is refused further down.
    const Creature* target = TargetOf(player, *skill, wish.targetHandle);
    // For other values of `needTarget` the distance isn't checked here. The target may still be
    // null when IsInReach gets it.
    const bool asksForTarget = skill->needTarget == 1 || skill->needTarget == 2;
    if (asksForTarget && !IsInReach(player, usage, *skill, target, wish.usingAIManager)) return std::nullopt;
    if (player.skills().CheckCommonCD(wish.skillID)) return std::nullopt;
    // Levels start at 1 but the table index at 0, so level 1 reads entry 0. A given cooldown of 0
    // is kept; only a negative one is looked up.
    const float cooldown = wish.cdtime < 0 ? GetSkillCD(*skill, wish.skillLevel - 1) : wish.cdtime;
    // RunUsableSkill gets only a position, so the usage must be set before it.
    player.skills().SetUsableSkill(usage);
    return player.skills().RunUsableSkill(wish.target.x, wish.target.y) ? std::optional(cooldown) : std::nullopt;
}

// Returns the creature with this handle, or null if the handle is 0. If the creature is gone or the skill isn't meant
// for such a target, returns null and clears the player's target.
Creature* SkillControl::TargetOf(Creature& player, const skillconfig& skill, int64_t handle) {
    if (handle == 0) return nullptr;
    Creature* target = nullptr;
    if (player.entityWorld()) player.entityWorld()->FindEntity(handle, target);
    // A skill with `needTarget` 0 accepts any target. Otherwise an enemy needs a harming skill and
    // a friend a healing one; a creature that is neither passes.
    const bool isWrong =
        target && skill.needTarget != 0 &&
        ((player.IsEnemy(*target) && !skill.isHarmSkill) || (player.IsFriendly(*target) && !skill.isHealSkill));
    if (target && !isWrong) return target;
    player.SetCurrentTarget(nullptr, false);
    return nullptr;
}

bool SkillControl::PlayerUseSkillSlot(const SkillUsage& usage, Creature& player) {
    // A cooldown of 0 still counts as a cast, because only the presence of a value is tested.
    return PlayerUseSkill(player, {.skillID = usage.ID,
                                   .skillLevel = usage.Level,
                                   .cdtime = usage.CDTime,
                                   .targetHandle = player.currentTargetHandle()})
        .has_value();
}

// Sets both outputs in every case. Without an attack, `skillID` is 0 and `cdtime` is -1; if the
// cast is refused, `skillID` names the attack and `cdtime` is 0.
bool SkillControl::PlayerUseNormalAttackSlot(Creature& player, int usingAIManager, int& skillID, float& cdtime) {
    const std::shared_ptr<SkillUsage> attack = player.skills().FindUsableAttack();
    skillID = attack ? attack->ID : 0;
    cdtime = -1;
    if (!attack) {
        LogError("No Attack Skill Found in SkillList");
        return false;
    }
    const std::optional<float> started = PlayerUseSkill(player, {.skillID = skillID,
                                                                 .skillLevel = attack->Level,
                                                                 .cdtime = attack->CDTime,
                                                                 .usingAIManager = usingAIManager,
                                                                 .targetHandle = player.currentTargetHandle(),
                                                                 .logError = false});
    cdtime = started.value_or(0);
    return started.has_value();
}

void SkillControl::ScheduleUseSkillSlot(const SkillUsage& usage, Creature& player) {
    player.skills().ScheduleSkill(usage.ID);
}

void SkillControl::StopCreatureSkill(Creature& creature) {
    // A creature that is busy with something other than a skill keeps its command.
    if (!creature.RunningSkillCommand()) return;
    creature.StopMainCommand();
    creature.CommandIdle();
}

// ---- creating and updating the skills of a creature

std::shared_ptr<SkillUsage> SkillControl::CreateSkillUsage(skillconfig& skill, std::shared_ptr<SkillUsage> usage) {
    // A given usage is changed in place, so other holders of the pointer see the new values.
    // Fields not set below, such as level and cooldown, are kept.
    if (!usage) usage = std::make_shared<SkillUsage>();
    usage->LastUseTime = 0;
    usage->ID = uint16_t(skill.id);
    // The usage keeps a pointer to the table entry, which must therefore outlive it.
    usage->config = &skill;
    usage->AITags = skill.AITags;
    if (!skill.mainAction) return usage;
    usage->AICastAndAffectDistance = skill.AICastAndAffectDistance();
    usage->rangeType = eSkillConfigRangeType(skill.mainAction->rangeType);
    usage->rangeCenter = skill.mainAction->rangeCenter;
    return usage;
}

std::shared_ptr<SkillUsage> SkillControl::UpdateEntitySkill(Creature& creature, const SkillRow& row) {
    // Values 0 to 8 are required. The tenth, the cooldown, is optional and counts as 0 if absent.
    if (row.size() < 9) throw OutOfRange(fmt::format("a skill's row has {} of 9 values", row.size()));
    const int slot = row[0], id = row[1], level = row[2], rest = row[3], type = row[6], priority = row[8];
    const int cooldown = row.size() > 9 ? row[9] : 0;
    const bool isSlot = slot >= int(SkillSlotType::eAttack) && slot <= int(SkillSlotType::eAwakeEnter);
    const std::shared_ptr<SkillUsage> usage =
        isSlot ? creature.skills().SetupSkillUsage(id, level, cooldown, row[5] != 0, slot) : nullptr;
    if (!usage) {
        LogError("skill.id = {} is missing in config", id);
        return nullptr;
    }
    usage->group = row[7];
    const double whole = cooldown != 0 ? cooldown * 0.001 : usage->CDTime;
    // Dates the last use back so that exactly the remaining time is left. With a cooldown of 8000
    // and 3000 remaining, the last use was 8 - 3 = 5 seconds ago.
    if (rest > 0) usage->LastUseTime = Time::exactUnscaledTime() - (whole - rest * 0.001);
    if (type > 0) usage->type = SkillType(type);
    if (priority > 0) usage->priority = priority;
    return usage;
}

float SkillControl::GetSkillCD(const skillconfig& skill, int levelIndex) {
    // Any index outside the table gives a cooldown of 0, for example -1, which comes from level 0.
    const bool isListed = levelIndex >= 0 && size_t(levelIndex) < skill.cooldownTime.size();
    return isListed ? skill.GetCDTimeWithLatency(levelIndex) : 0;
}

}  // namespace client
