// The screen is dimmed because nobody has touched it for hours: the touch that wakes it means nothing else.
#pragma once

namespace client {

// LATER: the timer that sets it.
struct SavePowerModeSet {
    static inline bool isSaveMode = false;
};

}  // namespace client
