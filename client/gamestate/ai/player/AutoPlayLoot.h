// Chooses the drop that auto-play walks to.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

struct AutoPlayLoot {
    // Returns the drop to pick up next, or null if there is no suitable one nearby.
    static Creature* LookForClosestDropObject(const Creature& collector);
    static float aiPickupTimeout();  // seconds to wait beside a drop
};

}  // namespace client
