// Questions about a creature that more than one subsystem asks.
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/net/EntityOwner.h"

namespace client {

struct EntityExtend {
    // True of monsters and pets that belong to the local player.
    static bool OwnerIsPlayer(const EntityAttribute* record) { return EntityOwner::IsPlayer(record); }
    static bool OwnerIsPlayer(const Creature& creature) { return OwnerIsPlayer(creature.EntityAttr()); }
    // `hasTeam`: whether the local player has one.
    static bool InPlayerTeam(const actor_attr& record, bool& hasTeam);
    static bool InPlayerTeam(const Creature& player, bool& hasTeam);
    static bool HasTarget(const Creature& creature) { return creature.CurrentTargetPtr()->IsVaild(); }
};

}  // namespace client
