// Rules for the colours of names.
#pragma once

#include "client/entity/hudrules/HUDCondition.h"
#include "engine/math/Color.h"

namespace client {

class NameColor_Condition : public HUDCondition {
public:
    Color nameColor = Color::white;  // without alpha: the entity's own

    HUDConditionType ConditionType() const override { return HUDConditionType::NameColor_Condition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(NameColor_Condition, (HUDCondition), (nameColor), (), ())
};

// Of players with a red name.
class GoodEvil_Condition : public NameColor_Condition {
public:
    int minValue = 0, maxValue = 0;

    HUDConditionType ConditionType() const override { return HUDConditionType::GoodEvil_Condition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(GoodEvil_Condition, (NameColor_Condition), (minValue, maxValue), (), ())
};

// Players whom their record gives a grey name are marked; the others get the usual colour, and further rules may
// change it. Not about monsters, nor about who fights just now.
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

// By whether the player may fight them. Off until somebody switches it on.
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
