// How the running program behaves towards the system. The main loop follows these values; tests and settings change
// them.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class LoadingPriority { Low = 0, BelowNormal = 1, Normal = 2, High = 4 };
BOOST_DESCRIBE_ENUM(LoadingPriority, Low, BelowNormal, Normal, High)

struct Application {
    static inline int targetFrameRate = -1;  // -1: the refresh rate of the screen
    static inline bool runInBackground = false;
    static inline bool neverSleep = false;  // keeps the screen on even without touches
    static inline LoadingPriority backgroundLoadingPriority = LoadingPriority::BelowNormal;
#ifdef NDEBUG
    static constexpr bool isDebugBuild = false;
#else
    static constexpr bool isDebugBuild = true;
#endif
    // Sleeps between two frames to keep the frame rate near `targetFrameRate`, or near `otherwise` if no target is set;
    // 0 for no limit.
    static void HoldBack(double frameBegin, int otherwise);
};

}  // namespace engine
