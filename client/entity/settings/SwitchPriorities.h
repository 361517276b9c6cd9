// Priorities for switching between targets: those with a higher value come first. The priority of a monster depends on
// its type. Scripts may change these values.
#pragma once

#include "client/Common.h"

namespace client {

struct SwitchPriorities {
    static inline int OtherPlayerSwitchPriority = 1000, OtherPetSwitchPriority = 900;

    BOOST_DESCRIBE_CLASS(SwitchPriorities, (), (OtherPlayerSwitchPriority, OtherPetSwitchPriority), (), ())
};

}  // namespace client
