// Rules that show and hide the sign or parts of it, and those that look at an attribute.
#pragma once

#include "client/common/CommonHelper.h"
#include "client/entity/hudrules/HUDCondition.h"
#include "engine/math/Color.h"

namespace client {

class Monster_HideCondition : public HUDCondition {
public:
    std::vector<int> hidenTypeList;  // of `monstertype::type`

    HUDConditionType ConditionType() const override { return HUDConditionType::Monster_HideCondition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(Monster_HideCondition, (HUDCondition), (hidenTypeList), (), ())
};

// Parts that show as long as the rule is on.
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
    bool isLinkOwnerAttr = true;  // a pet counts as its owner

    // Of the creature's record, or of its owner's.
    virtual bool GetComapreValue(Creature& creature);
    bool Comapre(int value) const;

    BOOST_DESCRIBE_CLASS(CompareAttrValue_Condition, (HUDCondition),
                         (attrKey, compareValue, compareMode, isLinkOwnerAttr), (), ())

protected:
    // None for who is no pet, and while nobody knows him.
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
    std::vector<std::string> visibleComponentNames;  // none: the whole sign

    HUDConditionType ConditionType() const override {
        return HUDConditionType::VisibleComponentCompareAttrValue_Condition;
    }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(VisibleComponentCompareAttrValue_Condition, (CompareAttrValue_Condition),
                         (visible, visibleComponentNames), (), ())
};

}  // namespace client
