// Which drop is worth a walk.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

struct DropChoice {
    // None when there is none.
    static Creature* LookForClosestDropObject(const Creature& collector);
    static float aiPickupTimeout();  // seconds that he waits beside one
};

}  // namespace client
