#include "sample/world/Skills.h"

#include "client/tables/SkillTables.h"
#include "engine/core/Errors.h"
#include "engine/json/Records.h"
#include "engine/math/Quat.h"
#include "engine/math/Scalar.h"

namespace sample {

using namespace engine;
using Range = client::skillaction;

// Bodies have a size, and news takes its time.
static constexpr float leeway = 0.9f;

bool Skill::isForOneself() const {
    return action.rangeType == Range::onlySelf;
}

bool Skill::isShape() const {
    return action.rangeType >= Range::rectangle && action.rangeType <= Range::circle;
}
bool Skill::isOpen() const {
    return isShape() && (comesLate() || action.resultType == int(client::eSkillResultType::channelSkill));
}

float Skill::size() const {
    const size_t length = action.rangeType == Range::rectangle ? 1 : 0;
    return float(isShape() ? action.RangeParam.at(length) : action.distance) / 100;
}
// What lies around somebody else is cast from farther away than it is wide.
float Skill::reach() const {
    const bool isAway = action.rangeCenter == Range::position || action.rangeCenter == Range::targetPosition;
    return isAway ? float(action.distance) / 100 : size();
}

std::vector<float> Skill::delays() const {
    std::vector<float> delays;
    for (const std::vector<int>& delay : delayTime)
        if (delay.at(0) == 0) delays.push_back(float(delay.at(1)) / 1000);
    return delays.empty() ? std::vector{0.0f} : delays;
}

bool Skill::Reaches(const Vec2& from, float heading, const Vec2& place) const {
    const Vec2 way = place - from;
    const float away = way.length();
    if (away > size() + leeway) return false;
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
    std::map<int, SkillAction> actions;
    for (SkillAction& action : ReadRows<SkillAction>(tables / "skillaction.json")) actions[action.id] = action;
    for (Skill& skill : ReadRows<Skill>(tables / "skillconfig.json")) {
        auto action = actions.find(skill.mActionId);
        if (action == actions.end())
            throw KeyNotFound(fmt::format("skill {} has no action {}", skill.id, skill.mActionId));
        skill.action = action->second;
        skills_[skill.id] = skill;
    }
}

const Skill* Skills::Find(int id) const {
    auto found = skills_.find(id);
    return found == skills_.end() ? nullptr : &found->second;
}

}  // namespace sample
