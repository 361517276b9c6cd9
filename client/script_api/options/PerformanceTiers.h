// The game's performance tiers: the lower the frame rate, the less may be loaded in a frame. Maps load at full speed.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

Bytes PerformanceTiers();  // returns the tiers as JSON, for PerformanceInterface::m_PerformanceSettingTextAsset

}  // namespace client
