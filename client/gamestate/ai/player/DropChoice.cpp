#include "client/gamestate/ai/player/DropChoice.h"

#include "client/entity/creature/Later.h"

namespace client {

LATER Creature* DropChoice::LookForClosestDropObject(const Creature& collector) {
    return nullptr;
}
LATER float DropChoice::aiPickupTimeout() {
    return 3;
}

}  // namespace client
