// What a creature can have beside its body and the parts on it. `creature.ChangeLook(eOutfitParts::HALO, 3)` puts one on;
// who shows which stands in `CreatureLooks.cpp`. Designers and scripts know them by these numbers.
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
        FLOW_OBJECT_START_ID = -100  // below it: whatever else follows a creature
    };
};

}  // namespace client
