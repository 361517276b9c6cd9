// The effects of skills, from the same tables that the clients use. With them, the server alone decides whom a skill
// hits.
//
//     const Skill* bolt = skills.Find(113);
//     if (bolt->Reaches(hero.place, hero.heading, wolf.place)) ...
#pragma once

#include "engine/files/Files.h"
#include "sample/world/Being.h"

namespace sample {

// A row of skillaction.json, in centimetres and milliseconds. `client/tables/SkillTables.h` describes the columns.
struct SkillAction {
    struct Own {  // values of this action that replace those of the skill
        std::optional<int> power, buff;
        std::optional<float> dazes;
        BOOST_DESCRIBE_CLASS(Own, (), (power, buff, dazes), (), ())
    };
    int id = 0, resultType = 0, rangeCenter = 0, rangeType = 0, relation = 0, distance = 0, targetMax = 1,
        delayType = 0, flySpeed = 0, flowBehavior = 0, kickFlyTime = 0;
    bool awareArea = false;
    std::vector<int> RangeParam;
    Own jsonData;
    BOOST_DESCRIBE_CLASS(SkillAction, (),
                         (id, resultType, rangeCenter, rangeType, relation, distance, targetMax, delayType, flySpeed,
                          flowBehavior, kickFlyTime, awareArea, RangeParam, jsonData),
                         (), ())
};

// A row of skillconfig.json together with its main action.
struct Skill {
    struct Own {
        int power = 100;  // percent of the caster's damage; below 0 it heals
        int buff = 0;     // the targets get this buff; 0: no buff
        float dazes = 0;  // seconds for which the targets are stunned
        BOOST_DESCRIBE_CLASS(Own, (), (power, buff, dazes), (), ())
    };
    int id = 0, mActionId = 0, moveDis = 0, movePass = 0;
    std::vector<int> cooldownTime, spellTime, spellSkill, eActionId, alarmRegion;
    std::vector<std::vector<int>> delayTime;
    Own jsonData;
    SkillAction action;
    // the number by which `delayTime` refers to `action`: 0 for the main action, 1 and up for those of `eActionId`
    int place = 0;
    std::vector<Skill> further;  // the actions of `eActionId`, each as a skill of its own
    BOOST_DESCRIBE_CLASS(Skill, (),
                         (id, mActionId, moveDis, movePass, cooldownTime, spellTime, spellSkill, eActionId, alarmRegion,
                          delayTime, jsonData),
                         (), ())

    // Returns true for skills that are charged. The client requests them twice: when charging begins, and when the
    // skill is released. Each stage of the charge has a skill id of its own. The second request contains the id
    // returned by `grown`, which belongs to the last stage but one.
    bool isGathered() const { return !spellTime.empty(); }
    float gatherTime() const { return isGathered() ? float(spellTime[0]) / 1000 * float(1 + spellSkill.size()) : 0; }
    int grown() const { return spellSkill.size() < 2 ? id : spellSkill[spellSkill.size() - 2]; }
    bool heals() const { return jsonData.power < 0; }
    bool isForOneself() const;
    bool isForFoes() const;
    bool isArea() const;
    // Returns true if the skill hits those who are in its area when it lands, so that a target can still step out of
    // it.
    bool isOpen() const;
    // Returns true for skills that show a warning first. Clients are notified of their hits and effects when they land.
    bool comesLate() const { return action.delayType != 0 || action.awareArea; }
    float reach() const;  // greatest distance in metres from the caster to the target
    float way() const { return float(moveDis) / 100; }
    float cooldown() const { return cooldownTime.empty() ? 0 : float(cooldownTime[0]) / 1000; }
    std::vector<float> delays() const;  // seconds from the cast to each hit
    // Returns the seconds for which the targets are thrown into the air, or 0.
    float toss() const { return action.flowBehavior != 0 ? float(action.kickFlyTime) / 1000 : 0; }
    float FlightTime(float distance) const { return action.flySpeed > 0 ? distance * 100 / float(action.flySpeed) : 0; }
    // Returns true if `place` is in the skill's area. `from` is the centre of the area, or where the caster stands;
    // `heading` is the caster's direction in degrees.
    bool Reaches(const Vec2& from, float heading, const Vec2& place) const;

private:
    float size() const;
    float hole() const;  // inner radius of a ring
};

// A row of buffconfig.json.
struct BuffRow {
    struct Own {
        int blow = 0;  // added to the damage of the creature's hits; a negative value reduces it
        BOOST_DESCRIBE_CLASS(Own, (), (blow), (), ())
    };
    int id = 0, duration = 0;
    Own jsonData;
    BOOST_DESCRIBE_CLASS(BuffRow, (), (id, duration, jsonData), (), ())
};

// Reads the tables of skills and buffs, and finds their rows by id. The constructor throws FormatError or KeyNotFound,
// with the skill's id, if a row would cause an error in a fight.
class Skills {
public:
    explicit Skills(const engine::fs::path& tables);
    const Skill* Find(int id) const;
    const BuffRow& Buff(int id) const { return buffs_.at(id); }

private:
    void Add(Skill skill, const std::map<int, SkillAction>& actions);
    void Check(const Skill& skill) const;

    std::map<int, Skill> skills_;
    std::map<int, BuffRow> buffs_;
};

}  // namespace sample
