// The tiers of performance that the game has: the slower it runs, the less a frame may load. Maps load at full speed.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

Bytes PerformanceTiers();  // for PerformanceInterface::m_PerformanceSettingTextAsset

}  // namespace client
