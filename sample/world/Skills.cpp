#include "sample/world/Skills.h"

#include "client/tables/SkillTables.h"
#include "engine/core/Errors.h"
#include "engine/json/Records.h"
#include "engine/math/Quat.h"
#include "engine/math/Scalar.h"

namespace sample {

using namespace engine;
using Range = client::skillaction;

// Returns the metres by which an area is larger than its table says, since creatures have a size and positions arrive
// late. An area with a warning has hardly any, so that players can rely on the warning.
static float Leeway(const Skill& skill) {
    return skill.comesLate() ? 0.2f : 0.9f;
}

bool Skill::isForOneself() const {
    return action.rangeType == Range::onlySelf;
}
// Returns whether the skill is meant for enemies. If its table allows any target, returns true for attacks and false
// for healing.
bool Skill::isForFoes() const {
    constexpr int anyone = 0, enemies = 1;
    return action.relation == enemies || (action.relation == anyone && !heals());
}

bool Skill::isArea() const {
    return action.rangeType >= Range::rectangle && action.rangeType <= Range::ring;
}
bool Skill::isOpen() const {
    return isArea() && (comesLate() || action.resultType == int(client::eSkillResultType::channelSkill));
}

float Skill::size() const {
    if (action.rangeType == Range::ring) return float(std::max(action.RangeParam.at(0), action.RangeParam.at(1))) / 100;
    const size_t length = action.rangeType == Range::rectangle ? 1 : 0;
    return float(isArea() ? action.RangeParam.at(length) : action.distance) / 100;
}
float Skill::hole() const {
    return action.rangeType == Range::ring ? float(std::min(action.RangeParam.at(0), action.RangeParam.at(1))) / 100
                                           : 0;
}
// An area around the target or another position can be cast from farther away than the area is wide.
float Skill::reach() const {
    const bool isAway = action.rangeCenter == Range::position || action.rangeCenter == Range::targetPosition;
    return isAway ? float(action.distance) / 100 : size();
}

std::vector<float> Skill::delays() const {
    std::vector<float> delays;
    for (const std::vector<int>& delay : delayTime)
        if (delay.at(0) == place) delays.push_back(float(delay.at(1)) / 1000);
    return delays.empty() ? std::vector{0.0f} : delays;
}

bool Skill::Reaches(const Vec2& from, float heading, const Vec2& place) const {
    const Vec2 way = place - from;
    const float away = way.length(), leeway = Leeway(*this);
    if (away > size() + leeway || away < hole() - leeway) return false;
    if (away < leeway) return true;
    const float aside = std::fabs(DeltaAngle(heading, Heading({way.x, 0, way.y})));
    if (action.rangeType == Range::fan) return aside <= float(action.RangeParam.at(1)) / 2 + 20;
    if (action.rangeType != Range::rectangle) return true;
    return aside < 90 && away * std::sin(aside * kPi / 180) <= float(action.RangeParam.at(0)) / 200 + leeway;
}

template <class Row>
static std::vector<Row> ReadRows(const fs::path& path) {
    return ReadJson<std::vector<Row>>(ReadTextFile(path), path.string());
}

Skills::Skills(const fs::path& tables) {
    for (const BuffRow& buff : ReadRows<BuffRow>(tables / "buffconfig.json")) buffs_[buff.id] = buff;
    std::map<int, SkillAction> actions;
    for (SkillAction& action : ReadRows<SkillAction>(tables / "skillaction.json")) actions[action.id] = action;
    for (Skill& skill : ReadRows<Skill>(tables / "skillconfig.json")) Add(std::move(skill), actions);
}

void Skills::Add(Skill skill, const std::map<int, SkillAction>& actions) {
    const auto with = [&](int id, int place) {
        auto action = actions.find(id);
        if (action == actions.end())
            throw KeyNotFound(fmt::format("skill {}: its action {} isn't in skillaction.json", skill.id, id));
        Skill one = skill;
        const SkillAction::Own& own = action->second.jsonData;
        one.action = action->second;
        one.place = place;
        one.jsonData = {own.power.value_or(skill.jsonData.power), own.buff.value_or(skill.jsonData.buff),
                        own.dazes.value_or(skill.jsonData.dazes)};
        Check(one);
        return one;
    };
    Skill whole = with(skill.mActionId, 0);
    for (int id : skill.eActionId) whole.further.push_back(with(id, int(whole.further.size()) + 1));
    skills_[skill.id] = std::move(whole);
}

void Skills::Check(const Skill& skill) const {
    const size_t sizes = !skill.isArea() ? 0 : skill.action.rangeType == Range::circle ? 1 : 2;
    if (skill.action.RangeParam.size() < sizes)
        throw FormatError(
            fmt::format("skill {}: its action {} needs a RangeParam of {} numbers", skill.id, skill.action.id, sizes));
    for (const std::vector<int>& delay : skill.delayTime)
        if (delay.size() < 2 || size_t(delay[0]) > skill.eActionId.size())
            throw FormatError(
                fmt::format("skill {}: each delayTime needs two numbers, [action, milliseconds], with an "
                            "action from 0 to {}",
                            skill.id, skill.eActionId.size()));
    if (!skill.alarmRegion.empty() && !skill.isForOneself() && !skill.isOpen() && !skill.comesLate())
        throw FormatError(
            fmt::format("skill {} has an alarmRegion, but would also hit those who leave it in time: its "
                        "action {} needs the delayType 1",
                        skill.id, skill.action.id));
    if (skill.id < 0 || skill.id > std::numeric_limits<uint16_t>::max())
        throw FormatError(fmt::format("skill {}: messages only have room for ids up to 65535", skill.id));
    if (skill.jsonData.buff != 0 && !buffs_.contains(skill.jsonData.buff))
        throw KeyNotFound(
            fmt::format("skill {} gives the buff {}, which isn't in buffconfig.json", skill.id, skill.jsonData.buff));
}

const Skill* Skills::Find(int id) const {
    auto found = skills_.find(id);
    return found == skills_.end() ? nullptr : &found->second;
}

}  // namespace sample
