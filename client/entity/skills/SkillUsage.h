// A skill that a creature can use: its range, its purpose and when it was last used. SkillModule keeps them by skill
// id.
#pragma once

#include "client/tables/SkillTables.h"
#include "engine/core/Time.h"

namespace client {

enum class SkillType : int32_t {
    eNone = 0,
    eHarmful = 1,
    eHelpful = 2,
    eHeal = 3,
    eBuff = 4,
    eDot = 5,
    eDebuff = 6,
    eTeleport = 7,
    eRoll = 8
};

enum class SkillSlotType : int32_t { eNone = 0, eAttack = 1, eSkill = 2, eSpecial = 3, eTeleport = 4, eAwakeEnter = 5 };

enum class eSkillConfigRangeType : int32_t {
    RANGE_TYPE_TARGET_SINGLE = 0,
    RANGE_TYPE_SELF_SINGLE = 1,
    RANGE_TYPE_RECT = 2,
    RANGE_TYPE_FAN = 3,
    RANGE_TYPE_CIRCLE = 4,
    RANGE_TYPE_RANG = 5,
    RANGE_TYPE_MAP = 6,
    RANGE_TYPE_TEAM = 7,
    RANGE_TYPE_TARGET_POS = 8
};

struct SkillUsage {
    uint16_t ID = 0;
    uint8_t Level = 0;  // starts at 1
    float CDTime = 0;   // seconds
    float AICastAndAffectDistance = 0;
    eSkillConfigRangeType rangeType = eSkillConfigRangeType::RANGE_TYPE_TARGET_SINGLE;
    int rangeCenter = 0;
    bool enabled = false;
    SkillType type = SkillType::eNone;
    SkillSlotType slotType = SkillSlotType::eNone;
    int group = 0;
    int priority = 0;        // lower values first
    double LastUseTime = 0;  // unscaled time; 0: never
    SharedList<int> AITags;
    skillconfig* config = nullptr;

    bool IsInCoolDown(double time) const { return LastUseTime != 0 && time - LastUseTime < CDTime; }
    bool IsUsable() const { return enabled && !IsInCoolDown(Time::exactUnscaledTime()); }
    int CompareTo(const SkillUsage& other) const { return priority - other.priority; }
    double lastUseTimePassed() const {
        return LastUseTime < 0 ? double(std::numeric_limits<float>::max()) : Time::exactUnscaledTime() - LastUseTime;
    }
};

}  // namespace client
