// Questions about a creature's record that more than one subsystem asks.
#pragma once

#include "client/net/IEntityReceiver.h"

namespace client {

struct EntityExtend {
    // True of monsters and pets that belong to the local player.
    static bool OwnerIsPlayer(const EntityAttribute* record) {
        auto* monster = dynamic_cast<const monster_attr*>(record);
        return monster && monster->owner() != 0 && monster->owner() == IEntityReceiver::Instance().MainPlayerHandle();
    }
};

}  // namespace client
