// Waits for a time that doesn't depend on the time scale, so that downloads continue while the game is paused.
//
//     co_await RealSeconds(0.5f);
#pragma once

#include "client/Common.h"
#include "engine/core/Sequence.h"
#include "engine/core/Time.h"

namespace client {

inline auto RealSeconds(float seconds) {
    return Until([due = Time::exactUnscaledTime() + seconds] { return Time::exactUnscaledTime() >= due; });
}

}  // namespace client
