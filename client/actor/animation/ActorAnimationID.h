// The ids of the common animations. Designers may change them.
#pragma once

namespace client {

struct ActorAnimationID {
    static inline int stand = 0, walk = 1, jump = 1020, getHit = 1040, fadeEnter = 10000, fadeIdle = 10001;
};

}  // namespace client
