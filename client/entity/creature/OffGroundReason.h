// Reasons to keep a creature off the map's ground, for `SetOnGround`. Each has a bit of its own: when one of them ends,
// the creature still stays off the ground for the others.
#pragma once

#include "client/Common.h"

namespace client {

struct OffGroundReason {
    enum Bit : int32_t {
        Tween = 1,  // moves and sinking; scripts use this bit, too
        Toss = 2,
        Hook = 3,
        Train = 4,
        Jump = 5,      // of an action graph
        TreeJump = 6,  // of a behaviour tree
        Display = 7    // in a window or on a stage, where the map's ground would attract it
    };
};

}  // namespace client
