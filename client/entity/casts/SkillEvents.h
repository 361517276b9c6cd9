// Who wants to know of casts; scripts set these.
#pragma once

#include "client/Common.h"
#include "engine/core/Attempt.h"
#include "engine/core/Delegate.h"

namespace client {

struct SkillEvents {
    // The player's: it was sent; the server has answered.
    static inline Delegate<void(int skillID)> PlayerUserSkillRequestCallback;
    static inline Delegate<void(int skillID, int code)> PlayerUserSkillResponseCallback;
    // Anybody's.
    static inline Delegate<void(int64_t handle, int skillID)> EntityUserSkillRequestCallback;
    static inline Delegate<void(int64_t handle, int skillID, int code)> EntityUserSkillResponseCallback;

    // One that fails costs the cast nothing.
    template <class... P, class... A>
    static void Tell(Delegate<void(P...)> listener, const A&... arguments) {
        if (listener) Attempt("who wants to know of casts", [&] { listener(arguments...); });
    }
};

}  // namespace client
