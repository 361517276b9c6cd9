// Priorities of commands. A command can replace another one of the same or a lower priority.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

struct CommandPrioritySetting {
    int None = 0, Walk = 100, Move = 200, CastSkill = 300, Awake = 400, RunningSkill = 500, Disabled = 600, Born = 700,
        Dead = 1000;
    BOOST_DESCRIBE_CLASS(CommandPrioritySetting, (),
                         (None, Walk, Move, CastSkill, Awake, RunningSkill, Disabled, Born, Dead), (), ())
};

// A data asset with the priorities, to which the game's configuration refers. Without it, the defaults above apply.
class CommandPriorityAsset : public Asset {
public:
    CommandPrioritySetting priorities;
    BOOST_DESCRIBE_CLASS(CommandPriorityAsset, (Asset), (priorities), (), ())
};

}  // namespace client
