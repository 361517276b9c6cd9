// The service through which players talk, for those below it. Who brings it sets these; until then there is none.
#pragma once

#include "client/Common.h"

namespace client {

struct VoiceService {
    static inline std::function<void()> Init = [] {};
    static inline std::function<bool()> IsReady = [] { return false; };
};

}  // namespace client
