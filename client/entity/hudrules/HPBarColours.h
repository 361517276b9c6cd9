// Rules for the sprites of health bars.
#pragma once

#include "client/entity/hudrules/HUDCondition.h"
#include "engine/ui/Sprite.h"

namespace client {

// Chooses the health bar's sprite by the player's relation to the creature.
class HPBar_FriendCondition : public HUDCondition {
public:
    Strong<Sprite> enemyHPSprite, neutralHPSprite, friendHPSprite;

    HUDConditionType ConditionType() const override { return HUDConditionType::HPBar_FriendCondition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(HPBar_FriendCondition, (HUDCondition), (enemyHPSprite, neutralHPSprite, friendHPSprite), (),
                         ())
};

// Chooses the health bar's sprite by whether the creature is in the player's team.
class HPBar_TeamCondition : public HUDCondition {
public:
    Strong<Sprite> sameTeamHPSprite, otherTeamHPSpirte;

    HUDConditionType ConditionType() const override { return HUDConditionType::HPBar_TeamCondition; }
    bool Apply(Creature& so) override;

    BOOST_DESCRIBE_CLASS(HPBar_TeamCondition, (HUDCondition), (sameTeamHPSprite, otherTeamHPSpirte), (), ())
};

}  // namespace client
