#include "engine/input/TapDistance.h"

#include <algorithm>

#include "engine/platform/DeviceInfo.h"

namespace engine {

float TapDistance() {
    constexpr float millimetres = 2.5f, perInch = 25.4f;
    // the least result, so that mouse clicks on low-resolution screens have some tolerance, too
    constexpr float fewestPixels = 10;
    return std::max(fewestPixels, DeviceInfo::dotsPerInch * millimetres / perInch);
}

}  // namespace engine
