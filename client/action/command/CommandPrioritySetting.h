// Which command may take another's place: one of the same rank or higher.
#pragma once

#include "client/Common.h"

namespace client {

struct CommandPrioritySetting {
    int None = 0, Walk = 100, Move = 200, CastSkill = 300, Awake = 400, RunningSkill = 500, Disabled = 600, Born = 700,
        Dead = 1000;
    BOOST_DESCRIBE_CLASS(CommandPrioritySetting, (),
                         (None, Walk, Move, CastSkill, Awake, RunningSkill, Disabled, Born, Dead), (), ())
};

}  // namespace client
