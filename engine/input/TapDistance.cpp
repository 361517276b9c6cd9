#include "engine/input/TapDistance.h"

#include <algorithm>

#include "engine/platform/DeviceInfo.h"

namespace engine {

float TapDistance() {
    constexpr float millimetres = 2.5f, perInch = 25.4f;
    constexpr float fewestPixels = 10;  // a mouse may slip that far on a coarse screen
    return std::max(fewestPixels, DeviceInfo::dotsPerInch * millimetres / perInch);
}

}  // namespace engine
