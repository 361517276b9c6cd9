// In which order the player's next targets come; monsters have theirs in their types. Scripts set these.
#pragma once

#include "client/Common.h"

namespace client {

struct SwitchPriorities {
    static inline int OtherPlayerSwitchPriority = 1000, OtherPetSwitchPriority = 900;
    BOOST_DESCRIBE_CLASS(SwitchPriorities, (), (OtherPlayerSwitchPriority, OtherPetSwitchPriority), (), ())
};

}  // namespace client
