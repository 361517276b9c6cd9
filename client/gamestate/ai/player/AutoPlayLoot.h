// Which drop auto-play walks for.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

struct AutoPlayLoot {
    // None when there is none.
    static Creature* LookForClosestDropObject(const Creature& collector);
    static float aiPickupTimeout();  // seconds that he waits beside one
};

}  // namespace client
