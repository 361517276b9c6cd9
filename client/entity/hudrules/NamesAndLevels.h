// Which names are written over heads: on some maps other names than their own.
#pragma once

#include "client/entity/hudrules/HUDCondition.h"
#include "engine/math/Color.h"

namespace client {

// On some maps players of other sides and their pets go by one name.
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

// Gives other players their own names back.
class Name_RestoreCondition : public HUDCondition {
public:
    HUDConditionType ConditionType() const override { return HUDConditionType::Name_RestoreCondition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(Name_RestoreCondition, (HUDCondition), (), (), ())
};

}  // namespace client
