// Skills, for scripts: which ones a creature can use, how to use them, and their cooldowns.
//
//     Lua.SkillInterface.InitWithNetSkillList(rows, 0)
//     if Lua.SkillInterface.PlayerUseSkillSlot(1001, false) < 0 then ShowCross() end
//
// Functions for the local player do nothing while there is none.
#pragma once

#include "client/entity/casts/SkillControl.h"
#include "client/entity/casts/SkillEvents.h"

namespace client {

class SkillInterface {
public:
    using Row = SkillControl::SkillRow;

    static void SetPlayerUserSkillRequest(Delegate<void(int)> callback) {
        SkillEvents::PlayerUserSkillRequestCallback = std::move(callback);
    }
    static void SetPlayerUserSkillResponse(Delegate<void(int, int)> callback) {
        SkillEvents::PlayerUserSkillResponseCallback = std::move(callback);
    }
    static void SetEntityUserSkillRequest(Delegate<void(int64_t, int)> callback) {
        SkillEvents::EntityUserSkillRequestCallback = std::move(callback);
    }
    static void SetEntityUserSkillResponse(Delegate<void(int64_t, int, int)> callback) {
        SkillEvents::EntityUserSkillResponseCallback = std::move(callback);
    }

    // ---- usable skills
    static void InitWithNetSkillList(const std::vector<Row>& rows, int refresh);
    static void InitWithNetSkillList(Creature* creature, const std::vector<Row>& rows, int refresh);
    static void UpdateWithNetSkillList(const std::vector<Row>& rows);
    static void SetNormalAttack(const std::vector<int>& skills);
    // Returns the skill that the row describes, or null if the creature can't use such a skill.
    static std::shared_ptr<SkillUsage> UpdateEntitySkill(Creature* creature, const Row& row);
    static std::shared_ptr<SkillUsage> UpdateSkill(const Row& row, bool add);
    static void CleanupSkill() {}

    // ---- using skills
    // Returns 0 if the skill is used now, 1 if it is scheduled, -1 if it can't be used.
    static int PlayerUseSkillSlot(int skillID, bool breakCurrentAI);
    static bool PlayerScheduleUseSkillSlot(int skillID);
    static void StopPlayerSkill(int skillID);
    static void StopCreatureSkill(Creature* creature, int skillID);
    static void PlayerSetSkillUserOrder(const std::vector<int>& order, int index);
    static void PlayerSetSkillUserOrderIndex(int index);

    // ---- cooldowns, which begin at `time`; a negative time means now
    static void UpdatePlayerCD(int skillID, float time, bool withCommonCD);
    static void UpdateCreatureCD(Creature* creature, int skillID, float time, bool withCommonCD);

    // ---- damage and texts, shown as if the server had sent them
    static void Recv_SkillDamage(int64_t attacker, int64_t defender, int value, int flags);
    static void Recv_SkillText(int64_t handle, int textID);

    static void StopPreload() {}
    static void PreloadSkill(const Variant&) {}
    static void UnPreloadSkill(const Variant&) {}

    BOOST_DESCRIBE_CLASS(SkillInterface, (),
                         (SetPlayerUserSkillRequest, SetPlayerUserSkillResponse, SetEntityUserSkillRequest,
                          SetEntityUserSkillResponse, (void(const std::vector<Row>&, int))InitWithNetSkillList,
                          (void(Creature*, const std::vector<Row>&, int))InitWithNetSkillList, UpdateWithNetSkillList,
                          SetNormalAttack, UpdateEntitySkill, UpdateSkill, CleanupSkill, PlayerUseSkillSlot,
                          PlayerScheduleUseSkillSlot, StopPlayerSkill, StopCreatureSkill, PlayerSetSkillUserOrder,
                          PlayerSetSkillUserOrderIndex, UpdatePlayerCD, UpdateCreatureCD, Recv_SkillDamage,
                          Recv_SkillText, StopPreload, PreloadSkill, UnPreloadSkill),
                         (), ())
};

}  // namespace client
