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
    struct Own {  // in place of its skill's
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

struct Skill {
    struct Own {
        int power = 100;  // percent of its caster's blow; below 0 it heals
        int buff = 0;     // stays for a while with those whom it meets, see BuffRow
        float dazes = 0;  // whom it hits; seconds
        BOOST_DESCRIBE_CLASS(Own, (), (power, buff, dazes), (), ())
    };
    int id = 0, mActionId = 0, moveDis = 0, movePass = 0;
    std::vector<int> cooldownTime, spellTime, spellSkill, eActionId;
    std::vector<std::vector<int>> delayTime;
    Own jsonData;
    SkillAction action;
    int place = 0;               // of this action among its own, by which `delayTime` knows it
    std::vector<Skill> further;  // actions that happen, too: each as a skill that does nothing else
    BOOST_DESCRIBE_CLASS(Skill, (),
                         (id, mActionId, moveDis, movePass, cooldownTime, spellTime, spellSkill, eActionId, delayTime,
                          jsonData),
                         (), ())

    // Its caster asks twice: when he begins to collect his strength, and when he lets go. By then it has grown to the
    // last but one of its stages.
    bool isGathered() const { return !spellTime.empty(); }
    float gatherTime() const { return isGathered() ? float(spellTime[0]) / 1000 * float(1 + spellSkill.size()) : 0; }
    int grown() const { return spellSkill.size() < 2 ? id : spellSkill[spellSkill.size() - 2]; }
    bool heals() const { return jsonData.power < 0; }
    bool isForOneself() const;
    bool isForFoes() const;
    bool isArea() const;
    // One can still step out of it, or into it: it hits who is there when it lands.
    bool isOpen() const;
    // Clients hear of it when it lands, with its effects.
    bool comesLate() const { return action.delayType != 0 || action.awareArea; }
    float reach() const;  // metres
    float way() const { return float(moveDis) / 100; }
    float cooldown() const { return cooldownTime.empty() ? 0 : float(cooldownTime[0]) / 1000; }
    std::vector<float> delays() const;  // of its blows, in their order
    // Whom it meets is in the air so long.
    float toss() const { return action.flowBehavior != 0 ? float(action.kickFlyTime) / 1000 : 0; }
    float FlightTime(float distance) const { return action.flySpeed > 0 ? distance * 100 / float(action.flySpeed) : 0; }
    // From the middle of its area, or where the caster stands, and where he looks to.
    bool Reaches(const Vec2& from, float heading, const Vec2& place) const;

private:
    float size() const;
    float hole() const;  // in a ring
};

// What changes somebody for a while.
struct BuffRow {
    struct Own {
        int blow = 0;  // added to his own; below 0 it is a curse
        BOOST_DESCRIBE_CLASS(Own, (), (blow), (), ())
    };
    int id = 0, duration = 0;
    Own jsonData;
    BOOST_DESCRIBE_CLASS(BuffRow, (), (id, duration, jsonData), (), ())
};

// Throws FormatError or KeyNotFound, with its number, for a row that would fail in a fight.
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
