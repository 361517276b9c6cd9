// Decides whether an effect is played: only if the current quality level is at least the given one.
//
//     if (IsPlayable(PlayableLOD::High)) Blur();
#pragma once

#include "client/Common.h"
#include "engine/render/Quality.h"

namespace client {

enum class PlayableLOD : int32_t { Lowest = 0, Middle = 1, High = 2, Highest = 3 };
BOOST_DESCRIBE_ENUM(PlayableLOD, Lowest, Middle, High, Highest)

inline bool IsPlayable(PlayableLOD least) {
    return Quality::level() >= int(least);
}

}  // namespace client
