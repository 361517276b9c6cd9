/*
 * Forwards skill requests from scripts to the skills of a creature or to SkillControl. Functions
 * for the local player fetch it anew from EntityManager at each call, so no pointer to it is kept
 * between calls. Some of them then share the path of the functions for any creature, which accept
 * null and do nothing with it. A skill can be used or scheduled only if FindUsableSkill knows its
 * ID, so the skill list has to be filled first.
 */
#include "client/script_api/SkillInterface.h"

#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/Time.h"

namespace client {

// ---- usable skills

void SkillInterface::InitWithNetSkillList(const std::vector<Row>& rows, int refresh) {
    Creature* player = EntityManager::MainPlayer();
    if (!player) return;
    player->skills().InitWithNetSkillList(rows, refresh);
    // Only the local player's skill assets are cached here, once the list is in place; the
    // overload for a given creature leaves this out.
    player->skills().CacheSkillAssets();
}
void SkillInterface::InitWithNetSkillList(Creature* creature, const std::vector<Row>& rows, int refresh) {
    if (creature) creature->skills().InitWithNetSkillList(rows, refresh);
}
void SkillInterface::UpdateWithNetSkillList(const std::vector<Row>& rows) {
    Creature* player = EntityManager::MainPlayer();
    if (!player) return;
    player->skills().UpdateWithNetSkillList(rows);
    player->skills().CacheSkillAssets();
}
void SkillInterface::SetNormalAttack(const std::vector<int>& skills) {
    if (Creature* player = EntityManager::MainPlayer()) player->skills().InitNormalAttack(skills);
}
std::shared_ptr<SkillUsage> SkillInterface::UpdateEntitySkill(Creature* creature, const Row& row) {
    return creature ? SkillControl::UpdateEntitySkill(*creature, row) : nullptr;
}
std::shared_ptr<SkillUsage> SkillInterface::UpdateSkill(const Row& row, bool) {
    Creature* player = EntityManager::MainPlayer();
    std::shared_ptr<SkillUsage> usage = UpdateEntitySkill(player, row);
    // A usage implies a player, since UpdateEntitySkill returns null for a null creature, so the
    // pointer needs no test of its own.
    if (usage) player->skills().InitializeSkillModule();
    return usage;
}

// ---- using skills

int SkillInterface::PlayerUseSkillSlot(int skillID, bool breakCurrentAI) {
    Creature* player = EntityManager::MainPlayer();
    const std::shared_ptr<SkillUsage> usage = player ? player->skills().FindUsableSkill(skillID) : nullptr;
    if (!usage) return -1;
    const int mind = player->HasAIModuleRunning();
    // Unless breakCurrentAI is set, the states 0 and 2 put the skill on schedule and the result is
    // 1. With state 1, or with breakCurrentAI set, the skill is used at once, which gives 0, or -1
    // if SkillControl refuses.
    if (!breakCurrentAI && (mind == 0 || mind == 2)) return PlayerScheduleUseSkillSlot(skillID) ? 1 : -1;
    return SkillControl::PlayerUseSkillSlot(*usage, *player) ? 0 : -1;
}
bool SkillInterface::PlayerScheduleUseSkillSlot(int skillID) {
    Creature* player = EntityManager::MainPlayer();
    const std::shared_ptr<SkillUsage> usage = player ? player->skills().FindUsableSkill(skillID) : nullptr;
    if (usage) SkillControl::ScheduleUseSkillSlot(*usage, *player);
    return usage != nullptr;
}
void SkillInterface::StopPlayerSkill(int skillID) {
    StopCreatureSkill(EntityManager::MainPlayer(), skillID);
}
void SkillInterface::StopCreatureSkill(Creature* creature, int) {
    if (creature) SkillControl::StopCreatureSkill(*creature);
}
void SkillInterface::PlayerSetSkillUserOrder(const std::vector<int>& order, int index) {
    if (Creature* player = EntityManager::MainPlayer()) player->skills().SetUseSkillInOrder(order, index);
}
void SkillInterface::PlayerSetSkillUserOrderIndex(int index) {
    if (Creature* player = EntityManager::MainPlayer()) player->skills().SetUseSkillInOrderIndex(index);
}

// ---- cooldowns

void SkillInterface::UpdatePlayerCD(int skillID, float time, bool withCommonCD) {
    UpdateCreatureCD(EntityManager::MainPlayer(), skillID, time, withCommonCD);
}
void SkillInterface::UpdateCreatureCD(Creature* creature, int skillID, float time, bool withCommonCD) {
    // A time of -1 is replaced by the current unscaled time, while 0 isn't negative and is passed
    // on as it stands.
    if (creature)
        creature->skills().OnSkillUseReset(skillID, time < 0 ? Time::exactUnscaledTime() : time, withCommonCD);
}

// ---- damage and texts, shown as if the server had sent them

void SkillInterface::Recv_SkillDamage(int64_t attacker, int64_t defender, int value, int flags) {
    SkillControl::Recv_SkillDamage(attacker, defender, value, flags, 0);
}
void SkillInterface::Recv_SkillText(int64_t handle, int textID) {
    SkillControl::Recv_SkillText(handle, textID, 0, 0);
}

}  // namespace client
