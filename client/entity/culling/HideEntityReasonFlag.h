// Why a creature's model, sign or shadow is hidden. Each owner sets and clears its own bit; a thing shows when none is
// left.
#pragma once

#include "client/Common.h"

namespace client {

struct HideEntityReasonFlag {
    enum Bit : int32_t {
        DontCare = 1,
        Lua = 2,
        Stealth = 8,
        BehaviorDesigner = 16,
        BornCommand = 32,
        Dead = 64,
        Train = 128,
        BlockAll = 256,
        BlockRule = 512,
        Story = 1024,
        ActorAnimEvent = 4096,
        Culled = 8192,          // out of view, or one of too many
        isHiddenByLogic = 6139  // every reason but that
    };
    BOOST_DESCRIBE_NESTED_ENUM(Bit, DontCare, Lua, Stealth, BehaviorDesigner, BornCommand, Dead, Train, BlockAll,
                               BlockRule, Story, ActorAnimEvent, Culled, isHiddenByLogic)
};

}  // namespace client
