// From the wish to use a skill to the cast: each check in its place, then word to the server.
//
//     bool isCast = SkillControl::PlayerUseSkillSlot(*usage, player);      // or he goes closer first, or it is refused
//
// What the server answers, and what it tells of the casts of others, arrives here, too (SkillControlMessages.cpp).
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
    // The server's answers to the player's own casts.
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

    // ---- the player's wishes
    struct Wish {
        int skillID = 0, skillLevel = 1;
        float cdtime = -1;  // negative: the skill's own
        int usingAIManager = 0;
        int64_t targetHandle = 0;
        bool logError = true;
        Vec2 target{-1, -1};  // on the ground; below 0: none
    };
    // The cool-down that began; none when nothing was cast.
    static std::optional<float> PlayerUseSkill(Creature& player, const Wish& wish);
    static bool PlayerUseSkillSlot(const SkillUsage& usage, Creature& player);
    static bool PlayerUseNormalAttackSlot(Creature& player, int usingAIManager, int& skillID, float& cdtime);
    static void ScheduleUseSkillSlot(const SkillUsage& usage, Creature& player);
    static void StopCreatureSkill(Creature& creature);

    // A new one, unless one is given to be renewed.
    static std::shared_ptr<SkillUsage> CreateSkillUsage(skillconfig& skill,
                                                        std::shared_ptr<SkillUsage> usage = nullptr);
    // As scripts have it from the server: slot type, id, level, the rest of its cool-down, -, whether it can be used,
    // type, group, priority, cool-down. Milliseconds. None, and nothing changes, for a slot or skill that isn't known.
    using SkillRow = std::vector<int>;
    static std::shared_ptr<SkillUsage> UpdateEntitySkill(Creature& creature, const SkillRow& row);
    // Seconds; levels count from 0 here.
    static float GetSkillCD(const skillconfig& skill, int levelIndex);

    // ---- word to the server. Throws for the casts of other players.
    struct Cast {
        int skillID = 0;
        int64_t targetHandle = 0;
        Vec2 target{-1, -1};
        std::optional<Vec2> move;
        int moveType = 0;
        std::span<const CollideInfo> hits;
    };
    static void SendUseSkillServer(Creature& caster, const Cast& cast);

    // ---- warnings on the ground; none for a shape that can't be drawn. Directions in degrees, life in milliseconds.
    static EffectAlarmRegion* CreateAlarmRegion(const skillaction& action, int life, const Vec3& basePos,
                                                float direction);
    // The list holds what it centres on, life, shape and sizes.
    static EffectAlarmRegion* CreateAlarmRegion(const SharedList<int>& alarmRegion, const Vec3& basePos,
                                                float direction, int targetTeam);

    // ---- what the server tells; false: the rest of its message doesn't count
    static bool Recv_SkillDamage(int64_t attacker, int64_t defender, int64_t value, int flags, int actionID);
    static void Recv_SkillText(int64_t handle, int textID, int actionID, int64_t source);

    void StartupApplication() override;

private:
    static Creature* TargetOf(Creature& player, const skillconfig& skill, int64_t handle);
    static bool IsInReach(Creature& player, const std::shared_ptr<SkillUsage>& usage, const skillconfig& skill,
                          const Creature* target, int usingAIManager);
};

}  // namespace client
