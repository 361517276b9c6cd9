// Whose a creature is, from its record alone.
#pragma once

#include "client/net/IEntityReceiver.h"

namespace client {

struct EntityOwner {
    // True of monsters and pets that belong to the local player.
    static bool IsPlayer(const EntityAttribute* record) {
        auto* monster = dynamic_cast<const monster_attr*>(record);
        return monster && monster->owner() != 0 && monster->owner() == IEntityReceiver::Instance().MainPlayerHandle();
    }
};

}  // namespace client
