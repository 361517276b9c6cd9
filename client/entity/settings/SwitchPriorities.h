// Who comes first when the player switches from target to target: those with the higher priority. Monsters have theirs
// from their type; scripts may change these.
#pragma once

#include "client/Common.h"

namespace client {

struct SwitchPriorities {
    static inline int OtherPlayerSwitchPriority = 1000, OtherPetSwitchPriority = 900;

    BOOST_DESCRIBE_CLASS(SwitchPriorities, (), (OtherPlayerSwitchPriority, OtherPetSwitchPriority), (), ())
};

}  // namespace client
