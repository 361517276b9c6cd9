// Callbacks for casts, set by scripts.
#pragma once

#include "client/Common.h"
#include "engine/core/Attempt.h"
#include "engine/core/Delegate.h"

namespace client {

struct SkillEvents {
    // For casts of the local player: request sent, and reply received.
    static inline Delegate<void(int skillID)> PlayerUserSkillRequestCallback;
    static inline Delegate<void(int skillID, int code)> PlayerUserSkillResponseCallback;
    // For casts of any creature: request sent, and reply received.
    static inline Delegate<void(int64_t handle, int skillID)> EntityUserSkillRequestCallback;
    static inline Delegate<void(int64_t handle, int skillID, int code)> EntityUserSkillResponseCallback;

    // Calls the listener, if there is one. An exception is logged and doesn't affect the cast.
    template <class... P, class... A>
    static void Tell(Delegate<void(P...)> listener, const A&... arguments) {
        if (listener) Attempt("a listener to skills", [&] { listener(arguments...); });
    }
};

}  // namespace client
