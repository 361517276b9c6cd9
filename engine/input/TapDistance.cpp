#include "engine/input/TapDistance.h"

#include <algorithm>

#include "engine/platform/DeviceInfo.h"

namespace engine {

float TapDistance() {
    constexpr float millimetres = 2.5f, perInch = 25.4f;
    constexpr float fewestPixels = 10;  // tolerance for mouse clicks on low-resolution screens
    return std::max(fewestPixels, DeviceInfo::dotsPerInch * millimetres / perInch);
}

}  // namespace engine
