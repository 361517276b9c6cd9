// The times of the last file read and the last object copied, so that clean-up can wait for a quiet moment. In seconds
// of real time.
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
    // Returns the seconds since the last file access or the last instantiation, whichever was later.
    static float lastPerformanceHit() { return std::min(lastIOHit(), lastInstantiateHit()); }

private:
    static inline double s_LastIOHit = 0, s_LastInstantiateHit = 0;
};

}  // namespace client
