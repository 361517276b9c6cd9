// The voice chat service, for lower layers. The module that implements it sets these functions.
#pragma once

#include "client/Common.h"

namespace client {

struct VoiceService {
    static inline std::function<void()> Init = [] {};
    static inline std::function<bool()> IsReady = [] { return false; };
};

}  // namespace client
