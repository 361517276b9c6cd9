// Rules that replace names in overhead displays on some maps.
#pragma once

#include "client/entity/hudrules/HUDCondition.h"
#include "engine/math/Color.h"

namespace client {

// On the listed maps, players of other sides and their pets are all shown with the same name.
class Scene_StandPointCondition : public HUDCondition {
public:
    std::vector<int> sceneIds;
    std::string otherStandPointPlayerName;
    bool enableChangePlayerNameColor = false, enableChangePetNameColor = false;
    Color otherStandPointPlayerNameColor = Color::white, otherStandPointPetNameColor = Color::white;

    HUDConditionType ConditionType() const override { return HUDConditionType::Scene_StandPointCondition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(Scene_StandPointCondition, (HUDCondition),
                         (sceneIds, otherStandPointPlayerName, enableChangePlayerNameColor, enableChangePetNameColor,
                          otherStandPointPlayerNameColor, otherStandPointPetNameColor),
                         (), ())
};

// Gives other players their real names back, which Scene_StandPointCondition has replaced.
class Name_RestoreCondition : public HUDCondition {
public:
    HUDConditionType ConditionType() const override { return HUDConditionType::Name_RestoreCondition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(Name_RestoreCondition, (HUDCondition), (), (), ())
};

}  // namespace client
