// What a skill does, costs and reaches. Tables hold centimetres and milliseconds; answers are in metres and seconds.
//
//     skillconfig* skill = skills.Get(1001);
//     if (skill->CheckCost(level, hp, mp) == eCastSkillCondition::eNone && skill->IsSkillInRange(distance)) ...
#pragma once

#include "client/tables/TableRow.h"

namespace client {

enum class eCastSkillCondition { eNone = 0, eMPValue = 1, eHPValue = 2, eMPPercent = 3, eHPPercent = 4 };
enum class SkillChannelType { none = 0, buffDuration = 1, fixedDuration = 2, waitUntilActionEnd = 3 };
enum class eSkillResultType { none = 0, jumpFront = 17, channelSkill = 200, comboSkill = 210 };

struct skillaction : RawData<int>, TableRow<skillaction> {
    enum RangeCenter { target = 0, self = 1, position = 2, targetPosition = 3, selfPosition = 4 };
    enum RangeType { single = 0, onlySelf = 1, rectangle = 2, fan = 3, circle = 4, ring = 5, map = 6, team = 7 };

    int rangeCenter = 0, centerOffset = 0, rangeType = 0;
    SharedList<int> RangeParam;
    int hitRate = 0, holyRate = 0, relation = 0;
    SharedList<int> fConds;
    SharedList<SharedList<int>> sConds;
    bool awareArea = false;
    int delayType = 0, flySpeed = 0, delayFly = 0;
    SharedList<int> morePoints;
    int kickFlyTime = 0, kickOutType = 0, kickOutDis = 0, targetMax = 0;
    SharedList<int> targetMin;
    int distance = 0;
    SharedList<int> deadBehavior;
    int flowBehavior = 0;
    SharedList<int> alarmRegion;
    int targetBehavior = 0;
    SharedList<std::string> ballistics;
    float ballistics_speed = 0;
    std::string set_effect_guid, get_effect_guid;
    SharedList<int> effid, effpos, hitact, hiteff, effid_arrive;
    std::string jsonData;
    int resultType = 0;
    TABLE("config/rawdata/skillaction", 36, "ed8d4e4f58f0df33f6198f04d82ad621")
    BOOST_DESCRIBE_CLASS(skillaction, (RawData<int>),
                         (rangeCenter, centerOffset, rangeType, RangeParam, hitRate, holyRate, relation, fConds, sConds,
                          awareArea, delayType, flySpeed, delayFly, morePoints, kickFlyTime, kickOutType, kickOutDis,
                          targetMax, targetMin, distance, deadBehavior, flowBehavior, alarmRegion, targetBehavior,
                          ballistics, ballistics_speed, set_effect_guid, get_effect_guid, effid, effpos, hitact, hiteff,
                          effid_arrive, jsonData, resultType),
                         (), ())

    // Filled by the skill code.
    bool effact_reverse = false;
    int ballistics_count = 0, ballistics_arrive_count = 0;
    Vec3 startPos;

    struct LazyRuntimeData {
        float castDistance, affectDistance, AICastAndAffectDistance, castAndAffectDistance;
    };

    void DoneRead(const std::string& fileUrl);
    // Computed on first use.
    const LazyRuntimeData& lazyRuntimeData();
    float castDistance() { return lazyRuntimeData().castDistance; }
    float affectDistance() { return lazyRuntimeData().affectDistance; }
    float castAndAffectDistance() { return lazyRuntimeData().castAndAffectDistance; }
    // How near the AI goes.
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
    float skillduetime;  // seconds from the start of charging
};

struct skillconfig : RawData<int>, TableRow<skillconfig> {
    std::string name;
    int skillClass = 0, specialBuffCond = 0, needTurn = 0, needTarget = 0;
    SharedList<int> AITags;
    int AIPriority = 0, AITargetType = 0, textFlow = 0, moveCast = 0, moveDis = 0, moveOpp = 0, moveType = 0,
        movePass = 0;
    SharedList<SharedList<int>> delayTime;
    int maxLv = 0;
    SharedList<int> cooldownTime, spellTime, spellSkill;
    int spellSkillBreak = 0;
    SharedList<SharedList<SharedList<int>>> selfConds;
    int soundId = 0, behaviorTime = 0, behaviorTimeType = 0;
    SharedList<int> alarmRegion;
    int behaviorid = 0, show_behaviorid = 0, runActionWhenNoTarget = 0, triggeredSkillBehavior = 0,
        notCheckCommonCd = 0;
    SharedList<SharedList<int>> rushCond;
    int mActionId = 0;
    SharedList<int> eActionId;
    std::string jsonData;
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
    // Of the main action and the further ones.
    int targetMax();
    const std::vector<int>& relations();

    bool canMoveCast() const { return moveCast != 0; }
    bool IsChargeSkill() const { return bool(spellTime); }
    bool DontCheckCommonCD() const { return notCheckCommonCd == 1; }

    int GetCDTime(int level) const;  // milliseconds
    float GetCDTimeWithLatency(int level) const { return GetCDTimeMSECWithLatency(GetCDTime(level)); }
    static float GetCDTimeMSECWithLatency(int cdtime) { return cdtime * 0.001f + CoolDownLatency; }
    // Of charge skills; levels count from 1.
    float GetChargeTime(int level) const;
    void ParseChargeTime(std::vector<chargedSkillInfo>& list, int level) const;
    // Seconds after which an action runs, each time it does. None for an action that isn't this skill's.
    const std::vector<float>* GetSkillActionDelay(int actionID);
    // What is missing to cast the skill.
    eCastSkillCondition CheckCost(int level, uint64_t hp, uint32_t mp) const;
    bool GetSkillPriority(SharedList<int>& priorityList) const;

    SkillChannelType GetChannelTime(int level, int& buffID, float& duration);
    void ParseNextSkill(int level, int& nextSkillID, float& nextSkillDelay);
    // Values that only the scripts know; each level and kind is asked for once when there are none.
    bool GetSkillActionValueFromResultTypeAndLevel(int resultType, int skillLevel, std::vector<int>& intArrayFromLua,
                                                   int expectedArrayLength);

private:
    void FindTargets();

    std::vector<int> m_Relations;
    int m_TargetMax = -1;
    std::unordered_map<int, std::vector<float>> ActionDelayRet;
    std::map<std::pair<int, int>, std::vector<int>> m_SkillActionValueDictionary;  // by level and result type
};

struct skilllookup : RawData<int>, TableRow<skilllookup> {
    SharedList<int> mainEffectIDS, secondEffectIDS, soundIDS;
    std::string jsonData;
    // The header counts one column less than the rows have.
    TABLE("config/lookup/skilllookupV2", 4, "")
    BOOST_DESCRIBE_CLASS(skilllookup, (RawData<int>), (mainEffectIDS, secondEffectIDS, soundIDS, jsonData), (), ())
};

}  // namespace client
