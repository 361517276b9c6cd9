// Reasons for hiding a creature's model, overhead display or shadow. Each of these three has its own set of bits and is
// shown only while none of them is set.
#pragma once

#include "client/Common.h"

namespace client {

struct HideEntityReasonFlag {
    enum Bit : int32_t {
        DontCare = 1,
        Lua = 2,
        Stealth = 8,
        BehaviorDesigner = 16,  // action graphs and behaviour trees
        BornCommand = 32,
        Dead = 64,
        Train = 128,
        BlockAll = 256,
        BlockRule = 512,
        Story = 1024,
        ActorAnimEvent = 4096,
        Culled = 8192,
        isHiddenByLogic = 6139  // every reason except culling
    };
};

}  // namespace client
