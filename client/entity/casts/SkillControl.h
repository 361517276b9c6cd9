// Carries out skills requested by the player: checks whether the skill can be used, starts the cast and notifies the
// server.
//
//     bool isCast = SkillControl::PlayerUseSkillSlot(*usage, player);     // false: refused, or the player moves closer
//
// Also handles the server's replies and the casts of other creatures (SkillControlMessages.cpp).
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/skills/SkillUsage.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class EffectAlarmRegion;
class NetPacket;

class SkillControl : public Singleton<SkillControl>, public IGameStateListener {
public:
    // Replies of the server to the player's casts.
    enum eUseSkillRet {
        usErrSucc = 0,
        usErrCd = 1,
        usErrSkillPassive = 2,
        usErrCheckBuff = 3,
        usErrLostSelectTarget = 4,
        usErrCantAttackTarget = 5,
        usErrAreaCant = 6,
        usErrCantMove = 7,
        usErrNoTarget = 8,
        usErrCantUse = 9,
        usErrTooFar = 10,
        usErrMainAction = 11,
        usErrMainActionTarget = 12,
        usErrOther = 13
    };
    static bool IsAccepted(int code) {
        return code == usErrSucc || code == usErrLostSelectTarget || code == usErrMainActionTarget;
    }

    // ---- skills requested by the player
    struct Wish {
        int skillID = 0, skillLevel = 1;
        float cdtime = -1;  // cooldown in seconds; negative: that of the skill
        int usingAIManager = 0;
        int64_t targetHandle = 0;
        bool logError = true;
        Vec2 target{-1, -1};  // position on the ground; below 0: no position
    };
    // Casts a skill if that is possible now. Returns its cooldown in seconds, or an empty value if nothing was cast.
    static std::optional<float> PlayerUseSkill(Creature& player, const Wish& wish);
    static bool PlayerUseSkillSlot(const SkillUsage& usage, Creature& player);
    static bool PlayerUseNormalAttackSlot(Creature& player, int usingAIManager, int& skillID, float& cdtime);
    static void ScheduleUseSkillSlot(const SkillUsage& usage, Creature& player);
    static void StopCreatureSkill(Creature& creature);

    // Creates the SkillUsage of a skill, which describes how a creature can use it. Resets `usage` instead if it is
    // given.
    static std::shared_ptr<SkillUsage> CreateSkillUsage(skillconfig& skill,
                                                        std::shared_ptr<SkillUsage> usage = nullptr);
    // Adds or updates a skill of the creature by a row that the scripts have received from the server: slot type, id,
    // level, remaining cooldown, unused, whether the skill can be used, type, group, priority, cooldown. Times are in
    // milliseconds. Returns null and changes nothing if the slot type or the skill is unknown.
    using SkillRow = std::vector<int>;
    static std::shared_ptr<SkillUsage> UpdateEntitySkill(Creature& creature, const SkillRow& row);
    // Returns the skill's cooldown in seconds. `levelIndex` starts at 0.
    static float GetSkillCD(const skillconfig& skill, int levelIndex);

    // ---- notifying the server of a cast. Throws if the caster is another player or another player's pet. For robots,
    // which this client simulates for tests, nothing is sent.
    struct Cast {
        int skillID = 0;
        int64_t targetHandle = 0;
        Vec2 target{-1, -1};
        std::optional<Vec2> move;
        int moveType = 0;
        std::span<const CollideInfo> hits;
    };
    static void SendUseSkillServer(Creature& caster, const Cast& cast);

    // ---- warning areas on the ground. The functions return the new area, or null if its shape can't be drawn.
    // Directions in degrees, `life` in milliseconds.
    static EffectAlarmRegion* CreateAlarmRegion(const skillaction& action, int life, const Vec3& basePos,
                                                float direction);
    // `alarmRegion` contains the type of centre, the lifetime, the shape and its sizes.
    static EffectAlarmRegion* CreateAlarmRegion(const SharedList<int>& alarmRegion, const Vec3& basePos,
                                                float direction, int targetTeam);

    // ---- messages from the server. If Recv_SkillDamage returns false, the rest of the message must be skipped.
    static bool Recv_SkillDamage(int64_t attacker, int64_t defender, int64_t value, int flags, int actionID);
    static void Recv_SkillText(int64_t handle, int textID, int actionID, int64_t source);

    void StartupApplication() override;

private:
    static Creature* TargetOf(Creature& player, const skillconfig& skill, int64_t handle);
    static bool IsInReach(Creature& player, const std::shared_ptr<SkillUsage>& usage, const skillconfig& skill,
                          const Creature* target, int usingAIManager);
};

}  // namespace client
