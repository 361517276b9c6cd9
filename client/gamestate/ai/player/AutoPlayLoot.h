// Chooses the drop that auto-play walks to.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

struct AutoPlayLoot {
    // Returns null if there is no suitable drop nearby.
    static Creature* LookForClosestDropObject(const Creature& collector);
    static float aiPickupTimeout();  // seconds to wait beside a drop
};

}  // namespace client
