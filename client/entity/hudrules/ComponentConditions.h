// Rules that show or hide the overhead display or parts of it, and rules that depend on an attribute.
#pragma once

#include "client/common/CommonHelper.h"
#include "client/entity/hudrules/HUDCondition.h"
#include "engine/math/Color.h"

namespace client {

class Monster_HideCondition : public HUDCondition {
public:
    std::vector<int> hidenTypeList;  // hides the displays of monsters of these types (values of `monstertype::type`)

    HUDConditionType ConditionType() const override { return HUDConditionType::Monster_HideCondition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(Monster_HideCondition, (HUDCondition), (hidenTypeList), (), ())
};

// Shows the listed parts while the rule is enabled, and hides them while it isn't.
class HideComponentNode_Condition : public HUDCondition {
public:
    std::vector<std::string> hideComponentNames;

    HUDConditionType ConditionType() const override { return HUDConditionType::HideComponentNode_Condition; }
    void Reset() override { Enable = false; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(HideComponentNode_Condition, (HUDCondition), (hideComponentNames), (), ())
};

class CompareAttrValue_Condition : public HUDCondition {
public:
    int attrKey = 0, compareValue = 1;
    CompareMode compareMode = CompareMode::equal;
    bool isLinkOwnerAttr = true;  // for pets, the owner's attribute is used

    // Returns whether the attribute of the creature or its owner meets the condition. False while the rule is disabled.
    virtual bool GetComapreValue(Creature& creature);
    bool Comapre(int value) const;

    BOOST_DESCRIBE_CLASS(CompareAttrValue_Condition, (HUDCondition),
                         (attrKey, compareValue, compareMode, isLinkOwnerAttr), (), ())

protected:
    // Returns the pet's owner, or null if the creature isn't a pet or its owner isn't known.
    const Creature* OwnerOf(const Creature& pet) const;
};

class NameColorCompareAttrValue_Condition : public CompareAttrValue_Condition {
public:
    Color nameColor = Color::white;

    HUDConditionType ConditionType() const override { return HUDConditionType::NameColorCompareAttrValue_Condition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(NameColorCompareAttrValue_Condition, (CompareAttrValue_Condition), (nameColor), (), ())
};

class VisibleComponentCompareAttrValue_Condition : public CompareAttrValue_Condition {
public:
    bool visible = false;
    std::vector<std::string> visibleComponentNames;  // parts to show or hide; empty: the whole display

    HUDConditionType ConditionType() const override {
        return HUDConditionType::VisibleComponentCompareAttrValue_Condition;
    }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(VisibleComponentCompareAttrValue_Condition, (CompareAttrValue_Condition),
                         (visible, visibleComponentNames), (), ())
};

}  // namespace client
