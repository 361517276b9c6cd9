// When files were last read and objects last copied, so that clean-up waits for a quiet moment. Real seconds.
#pragma once

#include "client/Common.h"
#include "engine/core/Time.h"

namespace client {

class AssetUtils {
public:
    static void MarkIO() { s_LastIOHit = Time::realTime(); }
    static void MarkInstantiate() { s_LastInstantiateHit = Time::realTime(); }
    static float lastIOHit() { return float(Time::realTime() - s_LastIOHit); }
    static float lastInstantiateHit() { return float(Time::realTime() - s_LastInstantiateHit); }
    // Since the later of the two.
    static float lastPerformanceHit() { return std::min(lastIOHit(), lastInstantiateHit()); }

private:
    static inline double s_LastIOHit = 0, s_LastInstantiateHit = 0;
};

}  // namespace client
