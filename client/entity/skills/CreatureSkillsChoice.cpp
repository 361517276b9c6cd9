// Decides which skills a creature can use, which one the AI casts next, and when to dash to reach the target.
#include "client/entity/ai/AIState.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/casts/SkillCondition.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/skills/AttackModule.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/tables/Language.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"

namespace client {

// Null covers both a creature without a skill module and an id that the module doesn't hold, so
// callers need a single test.
CreatureSkills::Usage CreatureSkills::Own(int skillID) const {
    return m_SkillModule ? m_SkillModule->Find(skillID) : nullptr;
}
CreatureSkills::Usage CreatureSkills::FindUsableSkill(int skillid) {
    return Own(skillid);
}
// The attack module picks the id of the normal attack and the skill module looks it up. Neither
// `enabled` nor the cooldown is tested here; that is left to IsSkillUsable.
CreatureSkills::Usage CreatureSkills::FindUsableAttack() {
    if (!m_AttackModule || !m_SkillModule) return nullptr;
    return m_SkillModule->Find(m_AttackModule->GetNormalAttackID(*m_SkillModule));
}
CreatureSkills::Usage CreatureSkills::UsableSkill() const {
    return m_SkillModule ? m_SkillModule->m_UsableSkill : nullptr;
}
void CreatureSkills::SetUsableSkill(Usage usage) {
    // Without a skill module there is nowhere to keep the choice, and it is dropped silently.
    if (m_SkillModule) m_SkillModule->m_UsableSkill = std::move(usage);
}
CreatureSkills::Usage CreatureSkills::UsableDartSkill() const {
    return m_SkillModule ? m_SkillModule->m_UsableDartSkill : nullptr;
}
void CreatureSkills::SetUsableDartSkill(Usage usage) {
    if (m_SkillModule) m_SkillModule->m_UsableDartSkill = std::move(usage);
}

// ---- the chain of normal attacks

bool CreatureSkills::IsAttack(int skillID) const {
    return m_AttackModule && m_AttackModule->IsAttack(skillID);
}
bool CreatureSkills::IsNormalAttackComboComplete() const {
    // Index 0 means that the next attack would be the first of the chain. A creature without an
    // attack module counts as complete, so nothing waits for a chain that it doesn't have.
    return !m_AttackModule || m_AttackModule->GetNextAttackIndex() == 0;
}
bool CreatureSkills::LastSkillIsAttack() const {
    return LastUsedSkillID >= 1 && IsAttack(LastUsedSkillID);
}

// ---- checks before a cast: cooldown, health, mana and conditions

namespace {

struct Refusal {
    const char* text;  // text key of the message to the player
    int conditions = 0;
};

// Tests health, mana, movement and special conditions in this order and returns the first failure,
// so the player reads one reason even if several apply.
std::optional<Refusal> WhatIsMissing(const Creature& creature, const SkillUsage& usage) {
    const skillconfig& skill = *usage.config;
    // A negative value would turn into a huge unsigned number and pay for any cost, so -5 becomes
    // 0.
    const auto hp = uint64_t(std::max<int64_t>(creature.HP(), 0));
    // Clamped at both ends, because the conversion to 32 bits would otherwise wrap: 4294967296
    // would become 0.
    const auto mp = uint32_t(std::clamp<int64_t>(creature.MP(), 0, std::numeric_limits<uint32_t>::max()));
    // Levels start at 1 but the cost is looked up from 0: level 3 passes 2. Level 0 also passes 0
    // instead of -1.
    const eCastSkillCondition cost = skill.CheckCost(std::max(usage.Level - 1, 0), hp, mp);
    if (cost == eCastSkillCondition::eHPValue || cost == eCastSkillCondition::eHPPercent)
        return Refusal{"skillUse_NoHP"};
    // Any failure that isn't one of the two health results is reported as missing mana.
    if (cost != eCastSkillCondition::eNone) return Refusal{"skillUse_NoMP"};
    if (skill.moveDis >= 1 && !creature.CanWalk()) return Refusal{"skillUse_cantMove"};
    const int conditions = GameConfigAsset::globalConfig().SpecialBuffCond(creature.CheckAbnormalCondition(~0u));
    // One shared bit is enough. With conditions 6, a skill whose mask is 2 passes (6 & 2 = 2),
    // while one whose mask is 1 is refused. Without conditions the mask doesn't matter.
    if (conditions != 0 && (conditions & skill.specialBuffCond) == 0) return Refusal{"skillUse_cantUse", conditions};
    return std::nullopt;
}

void Warn(const Refusal& refusal) {
    MsgDispatcher::Parms parms{Language::Get(refusal.text).value_or("")};
    // The conditions are a second parameter after the text, sent only if they caused the refusal.
    if (refusal.conditions != 0) parms.push_back(refusal.conditions);
    TellGlobally(GlobalEventType::SYSTEM_WARNING_MSG, parms);
}

}  // namespace

// `enabled` and the cooldown are tested first in every case. After that, a Lua function, if set,
// replaces WhatIsMissing completely. Its answer is returned directly, so its refusals give no
// warning here even with `logError`.
bool CreatureSkills::IsSkillUsable(const SkillUsage& usage, bool logError) {
    std::optional<Refusal> refusal;
    if (!usage.enabled)
        refusal = {"skillUse_cantUse"};
    else if (usage.IsInCoolDown(Time::exactUnscaledTime()))
        refusal = {"skillUse_CoolDown"};
    else if (m_IsSkillUsableLuaFunc)
        return m_IsSkillUsableLuaFunc(usage.ID, usage.Level, m_Creature.CheckAbnormalCondition(~0u));
    else
        refusal = WhatIsMissing(m_Creature, usage);
    if (refusal && logError) Warn(*refusal);
    return !refusal;
}

// ---- choice by the AI

static bool HasTag(const SkillUsage& usage, int tag) {
    return std::find(usage.AITags.begin(), usage.AITags.end(), tag) != usage.AITags.end();
}

// Returns the next usable skill of the configured order. At its end, returns null and starts again with the first. The
// scripts advance `useSkillInOrderIndex` after each skill.
static SkillModule::Usage NextInOrder(CreatureSkills& all, SkillModule& skills) {
    // A negative index counts as 0; converted directly to size_t it would be huge and skip the
    // loop. The index isn't moved to the skill found: with the order 11, 12, 13, index 1 and 12 on
    // cooldown, 13 is returned and the index stays 1.
    for (size_t i = size_t(std::max(skills.useSkillInOrderIndex, 0)); i < skills.useSkillInOrder.size(); ++i) {
        const SkillModule::Usage usage = skills.Find(skills.useSkillInOrder[i]);
        // Ids that the creature doesn't have, or that aren't in an eSkill slot, are passed over.
        // The AI only probes here, so the player gets no warnings.
        if (usage && usage->slotType == SkillSlotType::eSkill && all.IsSkillUsable(*usage, false)) return usage;
    }
    skills.useSkillInOrderIndex = 0;
    return nullptr;
}

// Returns the usable skills that have one of the tags. A skill with two of the tags is listed twice, which doubles its
// chance.
static std::vector<SkillModule::Usage> Candidates(CreatureSkills& all, SkillModule& skills,
                                                  const std::vector<int>& tags) {
    std::vector<SkillModule::Usage> found;
    for (int tag : tags)
        for (auto& [id, usage] : skills.m_SkillUseInfo)
            if (usage->slotType == SkillSlotType::eSkill && HasTag(*usage, tag) && all.IsSkillUsable(*usage, false))
                found.push_back(usage);
    return found;
}

// A configured order takes precedence: `skillTypes` and `random` are then ignored, even if the
// order yields null. If no order is configured, `inOrder` has no effect and the tags decide.
CreatureSkills::Usage CreatureSkills::GetUsableSkillByTags(const std::vector<int>& skillTypes, bool random,
                                                           bool inOrder) {
    const std::shared_ptr<SkillModule> skills = m_SkillModule;  // scripts called here may replace it
    if (!skills || !m_Creature.CanUseSkill()) return nullptr;
    if (inOrder && !skills->useSkillInOrder.empty()) return NextInOrder(*this, *skills);
    const std::vector<Usage> found = Candidates(*this, *skills, skillTypes);
    if (found.empty()) return nullptr;
    if (random) return found[size_t(Random::Shared().Range(0, int(found.size())))];
    // The lowest priority value wins. Among equals min_element returns the first, which is the one
    // with the earlier tag in `skillTypes`, then the one added earlier. Priorities 3, 1, 1 give
    // the second skill.
    return *std::min_element(found.begin(), found.end(),
                             [](const Usage& a, const Usage& b) { return a->CompareTo(*b) < 0; });
}

// ---- range

bool CreatureSkills::IsInCastRange(const Vec3& pos, float targetRadius, float& dist) {
    // Set on every path. If no skill is chosen, the result is false and 0 is not a measured
    // distance.
    dist = 0;
    if (!UsableSkill()) return false;
    dist = Distance(m_Creature.GetPosition3D(), pos);
    // Uses the range computed for the whole module, not that of the chosen skill, and at least 1
    // metre. A range of 0.5 and a radius of 0.5 give a limit of 1.5; a distance of exactly 1.5 is
    // out of range. The module exists here, because UsableSkill returned a skill.
    return dist < std::max(m_SkillModule->averageAttackRange, 1.0f) + targetRadius;
}
float CreatureSkills::UsableSkillCastRange() const {
    const Usage usage = UsableSkill();
    return usage ? usage->AICastAndAffectDistance : 0;
}

// ---- dashes

bool CreatureSkills::CanDash() const {
    const Creature* target = m_Creature.CurrentTarget();
    // `hasDartSkill` is the count made by SkillModule::Initialize, so it spares the search for
    // creatures without a dash.
    return m_Creature.CanUseSkill() && m_SkillModule && m_SkillModule->hasDartSkill > 0 && target &&
           target->GetAttrInt(creature_def::C_CAN_NOT_BE_DART) < 1;
}

// Returns true if the chosen skill can't reach the target now but could after the dash, and no wall is in the way.
bool CreatureSkills::ReachesByDash(const SkillUsage& usage) {
    const Creature* target = m_Creature.CurrentTarget();
    const Usage next = UsableSkill();
    if (!target || !next || !IsSkillUsable(usage, false) || !SkillCondition::CheckCondition(*target, usage.ID))
        return false;
    const Vec3 from = m_Creature.GetPosition3D(), to = target->GetPosition3D();
    // Measured to the edge of the target, with 0.01 added, and never negative when the two
    // overlap.
    const float gap = std::max(Distance(from, to) - target->m_RadiusForSkillCollision + 0.01f, 0.0f);
    const float reach = next->AICastAndAffectDistance;
    const float dash = float(usage.config->moveDis) * EntityDefines::CMETER_TO_METER;
    NavHit wall;
    // With a distance of 9 and a radius of 0.5 the gap is 8.51. A reach of 3 and a dash of 6 cover
    // it, since 8.51 <= 9; a dash of 5 doesn't. The raycast comes last, so it runs only when the
    // distances fit.
    return gap > reach && gap <= reach + dash && !Navigation::Raycast(from, to, wall);
}

// The order of the tags outranks the order of the skills. Cooldown and cost aren't tested;
// ReachesByDash does that for the skill returned.
static SkillModule::Usage TryGetSkillByTags(const SkillModule& skills, const std::vector<int>& tags) {
    for (int tag : tags)
        for (auto& [id, usage] : skills.m_SkillUseInfo)
            if (usage->slotType == SkillSlotType::eSkill && HasTag(*usage, tag)) return usage;
    return nullptr;
}

bool CreatureSkills::UseDartSkill() {
    // CanDash must come first: it also ensures that the module dereferenced here exists.
    const Usage dash = CanDash() ? TryGetSkillByTags(*m_SkillModule, SkillModel::s_AIDartTags) : nullptr;
    if (!dash || !ReachesByDash(*dash)) return false;
    // This only records the choice. The cast itself is made by RunDartSkill, which clears the
    // choice again.
    SetUsableDartSkill(dash);
    return true;
}

bool CreatureSkills::RunDartSkill(const SkillUsage& usage) {
    const int id = usage.ID;
    // If the command is refused, no cooldown starts and the dash stays chosen.
    if (!CommandSkill(id, 1, false, m_Creature.currentTargetHandle(), -1, -1)) return false;
    OnSkillUseCommandSuccess(id, true);
    SetUsableDartSkill(nullptr);
    return true;
}

}  // namespace client
