// Tables of skills. Columns are in centimetres and milliseconds; functions return metres and seconds unless they say
// otherwise.
//
//     skillconfig* skill = skills.Get(1001);
//     if (skill->CheckCost(level, hp, mp) == eCastSkillCondition::eNone && skill->IsSkillInRange(distance)) ...
#pragma once

#include "client/tables/TableRow.h"

namespace client {

enum class eCastSkillCondition { eNone = 0, eMPValue = 1, eHPValue = 2, eMPPercent = 3, eHPPercent = 4 };
enum class SkillChannelType { none = 0, buffDuration = 1, fixedDuration = 2, waitUntilActionEnd = 3 };
enum class eSkillResultType { none = 0, jumpFront = 17, channelSkill = 200, comboSkill = 210 };

// Actions of skills: whom they hit, what they do, and how that looks. Effects are rows of `effectconfig`; 0 or an empty
// value means that there is no effect.
struct skillaction : RawData<int>, TableRow<skillaction> {
    enum RangeCenter { target = 0, self = 1, position = 2, targetPosition = 3, selfPosition = 4 };
    enum RangeType { single = 0, onlySelf = 1, rectangle = 2, fan = 3, circle = 4, ring = 5, map = 6, team = 7 };

    int rangeCenter = 0,   // where the area is centred: 0 target, 1 caster, 2 chosen place, 3 place of
                           // the target, 4 place of the caster
        centerOffset = 0,  // centimetres from the caster forward to the centre; for `rangeCenter` 1
        rangeType = 0;     // shape of the area: 0 only the target, 1 only the caster, 2 rectangle, 3
                           // cone, 4 circle, 5 ring, 6 map, 7 team
    // size of the area in centimetres: rectangle [width, length], cone [radius, angle in degrees], circle [radius],
    // ring [two radii]
    SharedList<int> RangeParam;
    int hitRate = 0, holyRate = 0,       // not used by the client
        relation = 0;                    // targets: 0 anyone, 1 enemies, 2 friends, 3 team members, 4 the caster
    SharedList<int> fConds;              // conditions for the target, of which one is enough: 3 team member, 4 player,
                                         // 5 pet, 6 monster, 7 to 11 monster of the `monstertype.type` 1 to 5, 13 of
                                         // the type 8. Negative numbers mean the opposite: -4 is no player. Empty: no
                                         // condition
    SharedList<SharedList<int>> sConds;  // not used by the client
    bool awareArea = false;              // true: the warning area `alarmRegion` is also shown if `delayType` is 0
    // When the action is shown. 0: when the server reports who was hit. 1: already when the server reports that the
    // action starts; the warning area `alarmRegion` is then shown, too.
    int delayType = 0,
        flySpeed = 0,                     // centimetres a second at which `effid` flies; hits are shown when it
                                          // arrives. 0: see `ballistics_speed`
        delayFly = 0;                     // 1: the effect is shown even if the caster is hidden or its effects are
                                          // switched off
    SharedList<int> morePoints;           // not used by the client
    int kickFlyTime = 0,                  // milliseconds that `flowBehavior` lasts
        kickOutType = 0, kickOutDis = 0,  // not used by the client
        targetMax = 0;                    // how many are hit at most; 0: no limit
    SharedList<int> targetMin;            // not used by the client
    // centimetres: the greatest distance to the target at which the skill can be cast
    int distance = 0;
    // behaviour of monsters that are killed by this action: [row of `skill_behavior_config`, centimetres that they are
    // thrown, 0 in the direction of the killer or 1 away from the killer]
    SharedList<int> deadBehavior;
    int flowBehavior = 0;                // behaviour of targets that it throws into the air: a row of
                                         // `skill_behavior_config`
    SharedList<int> alarmRegion;         // warning on the ground: [1 at the caster or 2 at the chosen place,
                                         // milliseconds, `rangeType` 2 to 4, and its size as in `RangeParam`]
    int targetBehavior = 0;              // behaviour of targets that it moves elsewhere: a row of
                                         // `skill_behavior_config`
    SharedList<std::string> ballistics;  // how `effid` flies: names in ballistics.ab, of which one is drawn at random;
                                         // empty: it doesn't fly
    float ballistics_speed = 0;          // metres a second, if `flySpeed` is 0
    // name by which action graphs and other skills of the caster find the flying effect
    std::string set_effect_guid,
        // if set, the action throws an effect that a buff of the caster has shown until then, instead of `effid`: see
        // `buffconfig.set_effect_guid`
        get_effect_guid;
    // effect that the action shows or throws: [effect] or [effect, direction]; direction 1 towards the caster, 2
    // towards the target, 3 where the caster looks
    SharedList<int> effid,
        effpos,  // [x, y, z] in centimetres: where the effect begins, from the caster or the
                 // area's centre, turned with the caster
        hitact,  // reactions of the targets; 1: they flash
        // effect on the targets: [effect] or [placement, effects of which one is chosen at random]; placement 0 in the
        // air, 1 on the ground, 2 follows the target, 3 turned to the caster, 4 turned at random
        hiteff,
        // effect where the flight ends, in the same form as `hiteff`. If a target is hit, `hiteff` is played instead
        effid_arrive;
    // JSON object; the client reads `effact_reverse` (true: `hiteff` is also played on the caster, to drain life),
    // `ballistics_count` (number of effects that fly) and `ballistics_arrive_count` (how many of these show
    // `effid_arrive`). Both count only for `rangeCenter` 2 and 3 or `delayType` 1; else one flies to each target
    std::string jsonData;
    // what the action does: 17 jump forward, 200 channelled skill, 210 combo; other values only matter to the server
    int resultType = 0;
    TABLE("config/rawdata/skillaction", 36, "ed8d4e4f58f0df33f6198f04d82ad621")
    BOOST_DESCRIBE_CLASS(skillaction, (RawData<int>),
                         (rangeCenter, centerOffset, rangeType, RangeParam, hitRate, holyRate, relation, fConds, sConds,
                          awareArea, delayType, flySpeed, delayFly, morePoints, kickFlyTime, kickOutType, kickOutDis,
                          targetMax, targetMin, distance, deadBehavior, flowBehavior, alarmRegion, targetBehavior,
                          ballistics, ballistics_speed, set_effect_guid, get_effect_guid, effid, effpos, hitact, hiteff,
                          effid_arrive, jsonData, resultType),
                         (), ())

    // Values from `jsonData`, which is described above, and `effpos` converted to metres (`startPos`).
    bool effact_reverse = false;
    int ballistics_count = 0, ballistics_arrive_count = 0;
    Vec3 startPos;

    struct LazyRuntimeData {  // distances in metres, computed from the row
        float castDistance, affectDistance, AICastAndAffectDistance, castAndAffectDistance;
    };

    void DoneRead(const std::string& fileUrl);
    // Returns the distances, which are computed on first use.
    const LazyRuntimeData& lazyRuntimeData();
    float castDistance() { return lazyRuntimeData().castDistance; }
    float affectDistance() { return lazyRuntimeData().affectDistance; }
    float castAndAffectDistance() { return lazyRuntimeData().castAndAffectDistance; }
    // Distance to the target at which automatic fighting casts the skill.
    float AICastAndAffectDistance() { return lazyRuntimeData().AICastAndAffectDistance; }

    int AlarmRegionType() const { return alarmRegion ? alarmRegion[0] : -1; }
    bool hasEffectMovement() const { return bool(ballistics); }
    bool hasEffectHit() const { return hitact || hiteff; }

private:
    float AffectDistance() const;
    std::optional<LazyRuntimeData> m_LazyRuntimeData;
};

struct chargedSkillInfo {
    int skillid;
    float skillduetime;  // seconds of charging after which the cast changes to this skill
};

// Skills: when one can be cast, and how its caster moves. Lists "by level" have a value for each level from 1 on.
struct skillconfig : RawData<int>, TableRow<skillconfig> {
    std::string name;         // name as players see it
    int skillClass = 0,       // class by which `skill_common_config` decides how near a creature goes to
                              // its target
        specialBuffCond = 0,  // sum of the conditions that don't prevent the skill: 1 stunned, 2 silenced, 4 afraid
        needTurn = 0,         // not used by the client
        // 0: no. 1: the player goes to a target first; if none is found, the skill is cast without one. 2: as 1, but
        // without a target the skill is refused
        needTarget = 0;
    SharedList<int> AITags;  // what automatic fighting uses it for: 1 and 2 attacks, 10 heals, 11 and 12
                             // save a life, 14 removes harmful buffs, 20 teleport, 22 dash
    int AIPriority = 0,      // automatic fighting prefers the skill with the smallest value
        AITargetType = 0,    // not used by the client
        textFlow = 0,        // number of the banner that names the skill when it is used, from 1; 0:
                             // none
        moveCast = 0,        // 1: can be cast while walking
        moveDis = 0,         // centimetres that the caster dashes; below 0 backwards
        moveOpp = 0,         // 1: the area is where the dash ends, not where it begins
        moveType = 0,        // direction of the dash: 0 forward, 1 to the target if there is one, 2 to
                             // the target, without which there is no dash
        // what the dash passes through: 0 nothing, 1 all creatures except the target, 2 all creatures, 3 all creatures
        // and gaps in the ground, 4 as 1 if the target is a player, otherwise as 2, but it ends in front of a creature
        // that stands at its end
        movePass = 0;
    // [[index, milliseconds], ...]: when each action happens; index 0 is `mActionId`, 1 the first of `eActionId`. An
    // action that happens several times has several entries
    SharedList<SharedList<int>> delayTime;
    int maxLv = 0;                 // highest level
    SharedList<int> cooldownTime,  // milliseconds until it can be cast again, by level
        spellTime,                 // charge skills: milliseconds for each stage, by level; empty: the skill
                                   // isn't charged
        spellSkill;                // charge skills: the skill that it becomes at each further stage
    int spellSkillBreak = 0;       // not used by the client
    // Cost by level: [[[kind, amount, 0, 1], ...], ...]; kind 1 mana, 2 health. A last number of 0 switches the cost
    // off.
    SharedList<SharedList<SharedList<int>>> selfConds;
    int soundId = 0,       // sound of the skill, passed to its action graph as the variable "#SOUNDID"
        behaviorTime = 0,  // milliseconds until the caster can do something else
        // how long the skill lasts: 1 as long as its buff, 2 a fixed time (both only for channelled skills), 3 as long
        // as its behaviour
        behaviorTimeType = 0;
    SharedList<int> alarmRegion;  // warning on the ground: [milliseconds] for the area of the main action, or
                                  // [0, milliseconds, `rangeType` 2 to 4, and its size as in
                                  // `skillaction.RangeParam`]
    int behaviorid = 0,           // what the caster does: a row of `skill_behavior_config`; 0: nothing
        // what the caster does in character previews: a row of `skill_behavior_config`; 0: `behaviorid`
        show_behaviorid = 0,
        // 1: without a target, the effect is shown in front of the caster, at the distance `skillaction.distance`; not
        // for `rangeCenter` 0
        runActionWhenNoTarget = 0,
        // 0: the owner casts the skill. Otherwise the server triggers it: 1 plays `behaviorid` at the same time as the
        // caster's current command, 2 replaces that command
        triggeredSkillBehavior = 0,
        notCheckCommonCd = 0;  // 1: can be cast during the short cooldown that all skills share
    // [[priority for interrupting the present command, 1 to protect the skill from commands of low priority]]; empty:
    // the normal priority and no protection
    SharedList<SharedList<int>> rushCond;
    int mActionId = 0;          // main action: a row of `skillaction`; 0: none
    SharedList<int> eActionId;  // further actions
    std::string jsonData;       // JSON object; the client reads `pushBackWhenCloseToMonster` (centimetres
                                // that the caster steps back at most if the target is too near)
    TABLE("config/rawdata/skillconfig", 35, "7c9c959708186ab74aed80f491e1a248")
    BOOST_DESCRIBE_CLASS(skillconfig, (RawData<int>),
                         (name, skillClass, specialBuffCond, needTurn, needTarget, AITags, AIPriority, AITargetType,
                          textFlow, moveCast, moveDis, moveOpp, moveType, movePass, delayTime, maxLv, cooldownTime,
                          spellTime, spellSkill, spellSkillBreak, selfConds, soundId, behaviorTime, behaviorTimeType,
                          alarmRegion, behaviorid, show_behaviorid, runActionWhenNoTarget, triggeredSkillBehavior,
                          notCheckCommonCd, rushCond, mActionId, eActionId, jsonData),
                         (), ())

    static constexpr float CoolDownLatency = 0.1f;

    skillaction* mainAction = nullptr;
    int skillResultType = 0;
    Vec3 startPos;
    bool isHarmSkill = false, isHealSkill = false;
    int pushBackWhenCloseToMonster = 0;

    void DoneRead(const std::string& fileUrl);

    float castAndAffectDistance() const { return mainAction ? mainAction->castAndAffectDistance() : 0; }
    float AICastAndAffectDistance() const { return mainAction ? mainAction->AICastAndAffectDistance() : 0; }
    bool IsSkillInRange(float range) const { return range < AICastAndAffectDistance(); }
    // Return the largest `targetMax` and all different `relation` values of the skill's actions.
    int targetMax();
    const std::vector<int>& relations();

    bool canMoveCast() const { return moveCast != 0; }
    bool IsChargeSkill() const { return bool(spellTime); }
    bool DontCheckCommonCD() const { return notCheckCommonCd == 1; }

    int GetCDTime(int level) const;  // returns the cooldown in milliseconds; `level` counts from 0
    float GetCDTimeWithLatency(int level) const { return GetCDTimeMSECWithLatency(GetCDTime(level)); }
    static float GetCDTimeMSECWithLatency(int cdtime) { return cdtime * 0.001f + CoolDownLatency; }
    // Charge skills: GetChargeTime returns the seconds for one stage, and ParseChargeTime appends each stage with the
    // time when it is reached. `level` counts from 1.
    float GetChargeTime(int level) const;
    void ParseChargeTime(std::vector<chargedSkillInfo>& list, int level) const;
    // Returns when the action happens, in seconds after the cast: one value for each time. Returns null if the row has
    // no times for the action.
    const std::vector<float>* GetSkillActionDelay(int actionID);
    // Returns what the caster lacks, or `eNone` if the skill can be cast. `level` counts from 0.
    eCastSkillCondition CheckCost(int level, uint64_t hp, uint32_t mp) const;
    bool GetSkillPriority(SharedList<int>& priorityList) const;

    // For channelled skills, GetChannelTime returns what decides how long the skill lasts, and sets the buff or the
    // `duration` in seconds (-1: not set). For combos, ParseNextSkill sets the skill that follows, and its delay in
    // seconds.
    SkillChannelType GetChannelTime(int level, int& buffID, float& duration);
    void ParseNextSkill(int level, int& nextSkillID, float& nextSkillDelay);
    // Gets values of the skill from the scripts. Returns false if there are fewer than expected; then the scripts
    // aren't asked again for this level and result type.
    bool GetSkillActionValueFromResultTypeAndLevel(int resultType, int skillLevel, std::vector<int>& intArrayFromLua,
                                                   int expectedArrayLength);

private:
    void FindTargets();

    std::vector<int> m_Relations;
    int m_TargetMax = -1;
    std::unordered_map<int, std::vector<float>> ActionDelayRet;
    // values that the scripts returned, by level and result type
    std::map<std::pair<int, int>, std::vector<int>> m_SkillActionValueDictionary;
};

// Effects and sounds of each skill, which stay in memory while the player has the skill. The id is the skill's.
struct skilllookup : RawData<int>, TableRow<skilllookup> {
    SharedList<int> mainEffectIDS,  // effects of the caster
        secondEffectIDS,            // all other effects of the skill
        soundIDS;
    std::string jsonData;  // not used by the client
    // The file's header counts one column less than the rows have.
    TABLE("config/lookup/skilllookupV2", 4, "")
    BOOST_DESCRIBE_CLASS(skilllookup, (RawData<int>), (mainEffectIDS, secondEffectIDS, soundIDS, jsonData), (), ())
};

}  // namespace client
