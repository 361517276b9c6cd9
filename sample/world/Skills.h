// What skills do, as the tables tell that clients have, too. The server goes by them alone: whom a blow meets is no
// question of what a client says.
//
//     const Skill* bolt = skills.Find(113);
//     if (bolt->Reaches(hero.place, hero.heading, wolf.place)) ...
#pragma once

#include "engine/files/Files.h"
#include "sample/world/Being.h"

namespace sample {

// Centimetres and milliseconds.
struct SkillAction {
    int id = 0, rangeCenter = 0, rangeType = 0, relation = 0, distance = 0, targetMax = 1, delayType = 0, flySpeed = 0,
        flowBehavior = 0, kickFlyTime = 0;
    std::vector<int> RangeParam;
    BOOST_DESCRIBE_CLASS(SkillAction, (),
                         (id, rangeCenter, rangeType, relation, distance, targetMax, delayType, flySpeed, flowBehavior,
                          kickFlyTime, RangeParam),
                         (), ())
};

struct Skill {
    struct Own {
        int power = 100;  // percent of its caster's blow; below 0 it heals
        int buff = 0;     // stays for a while with those whom it meets
        float dazes = 0;  // whom it hits; seconds
        BOOST_DESCRIBE_CLASS(Own, (), (power, buff, dazes), (), ())
    };
    int id = 0, mActionId = 0, moveDis = 0;
    std::vector<int> cooldownTime, spellTime;
    std::vector<std::vector<int>> delayTime;
    Own jsonData;
    SkillAction action;
    BOOST_DESCRIBE_CLASS(Skill, (), (id, mActionId, moveDis, cooldownTime, spellTime, delayTime, jsonData), (), ())

    // Its caster asks for it twice: when he begins to collect his strength, and when he lets go.
    bool isGathered() const { return !spellTime.empty(); }
    float gatherTime() const { return isGathered() ? float(spellTime[0]) / 1000 : 0; }
    bool heals() const { return jsonData.power < 0; }
    bool isForOneself() const;
    float reach() const;  // metres
    float cooldown() const { return cooldownTime.empty() ? 0 : float(cooldownTime[0]) / 1000; }
    float delay() const { return delayTime.empty() ? 0 : float(delayTime[0][1]) / 1000; }
    // Whom it meets is in the air so long.
    float toss() const { return action.flowBehavior != 0 ? float(action.kickFlyTime) / 1000 : 0; }
    float FlightTime(float distance) const { return action.flySpeed > 0 ? distance * 100 / float(action.flySpeed) : 0; }
    // From where the caster stands and looks to.
    bool Reaches(const Vec2& from, float heading, const Vec2& place) const;
};

class Skills {
public:
    explicit Skills(const engine::fs::path& tables);
    const Skill* Find(int id) const;

private:
    std::map<int, Skill> skills_;
};

}  // namespace sample
