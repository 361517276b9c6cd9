/*
 * Completes skill rows once their columns are filled, and answers questions that take more than
 * one column. The DoneRead methods parse `jsonData`, convert `effpos` to metres and link a skill
 * to its main action, for which the TableHost callbacks and tag lists must already be set. Targets
 * and action delays are worked out on first request and kept in the row. Channel and combo values
 * come from the scripts through a shared helper, and depend on the result type that DoneRead
 * copied from the main action.
 */
#include "client/tables/SkillTables.h"

#include "client/tables/SkillUnits.h"
#include "client/tables/TableHost.h"
#include "engine/core/Attempt.h"
#include "engine/json/Records.h"

namespace client {
namespace {

bool Contains(const SharedList<int>& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

// Returns false if `wanted` is empty, so a skill gets no harm or heal flag while the host's tag
// lists are unset.
bool HasAnyTag(const SharedList<int>& tags, const std::vector<int>& wanted) {
    return std::any_of(wanted.begin(), wanted.end(), [&](int tag) { return Contains(tags, tag); });
}

}  // namespace

// What `jsonData` can contain. Invalid JSON is logged, and the row is used without these settings.
struct ActionExtras {
    bool effact_reverse = false;
    int ballistics_count = 0, ballistics_arrive_count = 0;
};
BOOST_DESCRIBE_STRUCT(ActionExtras, (), (effact_reverse, ballistics_count, ballistics_arrive_count))
struct SkillExtras {
    int pushBackWhenCloseToMonster = 0;
};
BOOST_DESCRIBE_STRUCT(SkillExtras, (), (pushBackWhenCloseToMonster))

void skillaction::DoneRead(const std::string&) {
    if (!jsonData.empty())
        Attempt("further settings of a row", [&] {
            const auto extras = ReadJson<ActionExtras>(jsonData, fmt::format("skill action {}", id));
            // Assigned only after the whole object has been read, so a failure leaves all three
            // fields at their defaults.
            effact_reverse = extras.effact_reverse;
            ballistics_count = extras.ballistics_count;
            ballistics_arrive_count = extras.ballistics_arrive_count;
        });
    if (!effpos) return;
    if (effpos.size() < 3) return LogError("SkillAction {}: effpos has {} of 3 values, it stays 0", id, effpos.size());
    // [0, 150, 50] becomes (0, 1.5, 0.5) metres. The size check above keeps the three reads within
    // the list.
    startPos = Vec3(effpos[0], effpos[1], effpos[2]) * TOMETER;
}

void skillconfig::DoneRead(const std::string&) {
    // A row without a main action stops here, with its flags and further settings at their
    // defaults.
    if (mActionId < 1) return;
    mainAction = TableHost::Ask(TableHost::GetSkillAction, mActionId);
    if (!mainAction) return LogError("unable to find action {}", mActionId);
    skillResultType = mainAction->resultType;
    isHarmSkill = HasAnyTag(AITags, TableHost::s_AIHarmTags);
    isHealSkill = HasAnyTag(AITags, TableHost::s_AIHealTags);
    if (jsonData.empty()) return;
    Attempt("further settings of a row", [&] {
        const auto extras = ReadJson<SkillExtras>(jsonData, fmt::format("skill {}", id));
        pushBackWhenCloseToMonster = extras.pushBackWhenCloseToMonster;
    });
}

void skillconfig::FindTargets() {
    // -1 means not computed yet. Without a main action it stays -1 and the relations stay empty.
    if (m_TargetMax >= 0 || !mainAction) return;
    m_TargetMax = mainAction->targetMax;
    m_Relations = {mainAction->relation};
    for (int id : eActionId) {
        skillaction* action = TableHost::Ask(TableHost::GetSkillAction, id);
        if (!action || std::find(m_Relations.begin(), m_Relations.end(), action->relation) != m_Relations.end())
            continue;
        m_Relations.push_back(action->relation);
        m_TargetMax = std::max(m_TargetMax, action->targetMax);
    }
}

int skillconfig::targetMax() {
    FindTargets();
    return m_TargetMax;
}

const std::vector<int>& skillconfig::relations() {
    FindTargets();
    return m_Relations;
}

const std::vector<float>* skillconfig::GetSkillActionDelay(int actionID) {
    if (!delayTime) return nullptr;
    // Pointers handed out earlier stay valid while the row lives, because an unordered_map doesn't
    // move its elements when it grows.
    if (auto found = ActionDelayRet.find(actionID); found != ActionDelayRet.end()) return &found->second;
    int index = actionID == mActionId ? 0 : -1;
    // With `mActionId` 500 and `eActionId` [501, 502], action 502 has index 2. The entries [2,
    // 350] and [2, 700] then give it the delays 0.35 and 0.7.
    if (index < 0)
        for (size_t i = 0; i < eActionId.size(); ++i)
            if (eActionId[i] == actionID) index = static_cast<int>(i) + 1;
    if (index < 0) return nullptr;
    std::vector<float>& delays = ActionDelayRet[actionID];
    for (const SharedList<int>& entry : delayTime)
        if (entry.size() >= 2 && entry[0] == index) delays.push_back(entry[1] * TOSEC);
    return &delays;
}

bool skillconfig::GetSkillPriority(SharedList<int>& priorityList) const {
    // Only the first entry counts. Without one, the caller's list is reset, so that it keeps no
    // earlier priority.
    priorityList = rushCond ? rushCond[0] : nullptr;
    return bool(rushCond);
}

SkillChannelType skillconfig::GetChannelTime(int level, int& buffID, float& duration) {
    buffID = 0;
    duration = -1;
    if (!TableHost::supportChannelSkill || behaviorTimeType == int(SkillChannelType::none) ||
        skillResultType != int(eSkillResultType::channelSkill))
        return SkillChannelType::none;
    std::vector<int> values;
    if (!GetSkillActionValueFromResultTypeAndLevel(skillResultType, level - 1, values, 3))
        return SkillChannelType::none;
    // The script answers [buff, milliseconds, type]: [77, 2500, 2] sets buff 77 and 2.5 seconds,
    // and returns `fixedDuration`.
    buffID = values[0];
    duration = values[1] * TOSEC;
    // Overwrites the table's column, so later readers of this row see the script's type.
    behaviorTimeType = values[2];
    return static_cast<SkillChannelType>(behaviorTimeType);
}

void skillconfig::ParseNextSkill(int level, int& nextSkillID, float& nextSkillDelay) {
    nextSkillID = 0;
    nextSkillDelay = 0;
    if (!TableHost::supportComboSkill || skillResultType != int(eSkillResultType::comboSkill)) return;
    std::vector<int> values;
    if (!GetSkillActionValueFromResultTypeAndLevel(skillResultType, level, values, 2)) return;
    nextSkillID = values[0];
    nextSkillDelay = values[1] * TOSEC;
}

bool skillconfig::GetSkillActionValueFromResultTypeAndLevel(int resultType, int skillLevel,
                                                            std::vector<int>& intArrayFromLua,
                                                            int expectedArrayLength) {
    intArrayFromLua.clear();
    auto known = m_SkillActionValueDictionary.find({skillLevel, resultType});
    // Only an empty entry ends the search here; if values are stored, the scripts are asked again.
    if (known != m_SkillActionValueDictionary.end() && known->second.empty()) return false;
    auto answer = TableHost::Ask(TableHost::GetSkillActionValue, id, resultType, skillLevel);
    if (answer && answer->size() < static_cast<size_t>(expectedArrayLength)) {
        LogError("GetSkillActionValueFromResultTypeAndLevel id={} resultType={} expectedLength={} got {}", id,
                 resultType, expectedArrayLength, answer->size());
        answer.reset();
    }
    // A missing answer is stored as an empty list, too, even if it is missing because the callback
    // isn't set. The callback must therefore be in place before the first call.
    intArrayFromLua = m_SkillActionValueDictionary[{skillLevel, resultType}] = answer.value_or(std::vector<int>());
    return answer.has_value();
}

}  // namespace client
