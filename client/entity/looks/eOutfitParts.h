// The parts of a creature's appearance besides its body and body parts. `creature.ChangeLook(eOutfitParts::HALO, 3)`
// puts one on. `CreatureBodyOutfit.cpp` decides which creatures show which parts. Content and scripts use these
// numbers.
#pragma once

namespace client {

struct eOutfitParts {
    enum Part : int {
        FABAO = -1,
        HALO = -2,
        RUNE = -3,
        FLAG = -4,
        JINGLING = -5,
        THRONE = -6,
        LINGZHU = -7,
        FLOW_OBJECT_START_ID = -100  // lower values: other objects that follow a creature
    };
};

}  // namespace client
