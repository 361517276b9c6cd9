// A rule for the appearance of an entity's overhead display, such as the colour of its name, the sprite of its health
// bar, or which parts are visible. Designers list the rules for each kind of entity, see HUDConditionAsset.
//
//     class Shy_Condition : public HUDCondition {
//         bool Apply(Creature& so) override { so.sign().SetNameVisible(false); return true; }
//     };
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class Creature;

enum class HUDConditionType {
    None = 0,
    AttackState_Condition = 1,
    GoodEvil_Condition = 2,
    HPBar_FriendCondition = 3,
    HPBar_TeamCondition = 4,
    NameColor_CampCondition = 5,
    NameColor_Condition = 6,
    MonsterNameColor_Condition = 7,
    Monster_HideCondition = 8,
    Scene_StandPointCondition = 9,
    Name_RestoreCondition = 10,
    HideComponentNode_Condition = 11,
    NameColorCompareAttrValue_Condition = 12,
    VisibleComponentCompareAttrValue_Condition = 13,
    Reserved0 = 14,
    Reserved1 = 15,
    Reserved2 = 16,
    Reserved3 = 17,
    Reserved4 = 18,
    Reserved5 = 19,
    Reserved6 = 20,
    Reserved7 = 21,
    Reserved8 = 22
};
BOOST_DESCRIBE_ENUM(HUDConditionType, None, AttackState_Condition, GoodEvil_Condition, HPBar_FriendCondition,
                    HPBar_TeamCondition, NameColor_CampCondition, NameColor_Condition, MonsterNameColor_Condition,
                    Monster_HideCondition, Scene_StandPointCondition, Name_RestoreCondition,
                    HideComponentNode_Condition, NameColorCompareAttrValue_Condition,
                    VisibleComponentCompareAttrValue_Condition, Reserved0, Reserved1, Reserved2, Reserved3, Reserved4,
                    Reserved5, Reserved6, Reserved7, Reserved8)

// Hide reason for displays that a rule hides as a whole. HideEntityReasonFlag doesn't use this bit.
constexpr int hiddenBySignRule = 2048;

class HUDCondition : public Asset {
public:
    bool Enable = true;  // whether the rule applies; can be switched by scripts

    virtual HUDConditionType ConditionType() const { return HUDConditionType::None; }
    virtual void Reset() { Enable = true; }
    // Applies the rule to the creature's overhead display. Returns true to skip the remaining rules of the list.
    virtual bool Apply(Creature& so) { return false; }

    BOOST_DESCRIBE_CLASS(HUDCondition, (Asset), (Enable), (), ())
};

}  // namespace client
