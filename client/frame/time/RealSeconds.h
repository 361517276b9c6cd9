// A wait that ends at time scale 0, too: downloads go on while the game stands still.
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
