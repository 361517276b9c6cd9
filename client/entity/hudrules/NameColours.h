// Rules for the colour of an entity's name in its overhead display.
#pragma once

#include "client/entity/hudrules/HUDCondition.h"
#include "engine/math/Color.h"

namespace client {

class NameColor_Condition : public HUDCondition {
public:
    Color nameColor = Color::white;  // alpha 0: the entity's own colour

    HUDConditionType ConditionType() const override { return HUDConditionType::NameColor_Condition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(NameColor_Condition, (HUDCondition), (nameColor), (), ())
};

// Uses `nameColor` for players whom the server has marked with a red name.
class GoodEvil_Condition : public NameColor_Condition {
public:
    int minValue = 0, maxValue = 0;

    HUDConditionType ConditionType() const override { return HUDConditionType::GoodEvil_Condition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(GoodEvil_Condition, (NameColor_Condition), (minValue, maxValue), (), ())
};

// Uses `AttackColor` for players whom the server has marked with a grey name. Other players get the normal colour, and
// later rules may still change it.
class AttackState_Condition : public GoodEvil_Condition {
public:
    Color AttackColor = Color::white;

    HUDConditionType ConditionType() const override { return HUDConditionType::AttackState_Condition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(AttackState_Condition, (GoodEvil_Condition), (AttackColor), (), ())
};

class MonsterNameColor_Condition : public HUDCondition {
public:
    HUDConditionType ConditionType() const override { return HUDConditionType::MonsterNameColor_Condition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(MonsterNameColor_Condition, (HUDCondition), (), (), ())
};

// Chooses the name's colour by whether the creature is an enemy of the player. Disabled until scripts enable it.
class NameColor_CampCondition : public HUDCondition {
public:
    bool isEnemyUseEntityNameColor = true, isFriendlyUseEntityNameColor = false;
    Color otherCampNameColor = Color::white, sameCampNameColor = Color::white;

    NameColor_CampCondition() { Enable = false; }
    HUDConditionType ConditionType() const override { return HUDConditionType::NameColor_CampCondition; }
    void Reset() override { Enable = false; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(NameColor_CampCondition, (HUDCondition),
                         (isEnemyUseEntityNameColor, isFriendlyUseEntityNameColor, otherCampNameColor,
                          sameCampNameColor),
                         (), ())
};

}  // namespace client
