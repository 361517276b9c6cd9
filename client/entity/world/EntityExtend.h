// Questions about a creature's record that more than one subsystem asks.
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/net/IEntityReceiver.h"

namespace client {

struct EntityExtend {
    // True of monsters and pets that belong to the local player.
    static bool OwnerIsPlayer(const EntityAttribute* record) {
        auto* monster = dynamic_cast<const monster_attr*>(record);
        return monster && monster->owner() != 0 && monster->owner() == IEntityReceiver::Instance().MainPlayerHandle();
    }
    static bool OwnerIsPlayer(const Creature& creature) { return OwnerIsPlayer(creature.EntityAttr()); }
    // `hasTeam`: whether the local player has one.
    static bool InPlayerTeam(const actor_attr& record, bool& hasTeam);
    static bool InPlayerTeam(const Creature& player, bool& hasTeam);
    static bool HasTarget(const Creature& creature) { return creature.CurrentTargetPtr()->IsVaild(); }
};

}  // namespace client
