// The running program as the system sees it. The main loop heeds these; tests and settings change them.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class LoadingPriority { Low = 0, BelowNormal = 1, Normal = 2, High = 4 };
BOOST_DESCRIBE_ENUM(LoadingPriority, Low, BelowNormal, Normal, High)

struct Application {
    static inline int targetFrameRate = -1;  // -1: as fast as the screen shows it
    static inline bool runInBackground = false;
    static inline bool neverSleep = false;  // the screen stays on without touches
    static inline LoadingPriority backgroundLoadingPriority = LoadingPriority::BelowNormal;
#ifdef NDEBUG
    static constexpr bool isDebugBuild = false;
#else
    static constexpr bool isDebugBuild = true;
#endif
    // Sleeps between two frames, so that there are hardly more of them than `targetFrameRate`, or than `otherwise` where
    // nobody asks for a rate; 0 for none.
    static void HoldBack(double frameBegin, int otherwise);
};

}  // namespace engine
