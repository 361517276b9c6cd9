#include "engine/math/Color.h"

namespace engine {

Color Color::FromHsv(float hue, float saturation, float value) {
    auto channel = [&](float offset) {
        float k = std::fmod(offset + hue * 6, 6.0f);
        return value - value * saturation * Clamp01(std::min(k, 4 - k));
    };
    return {channel(5), channel(3), channel(1), 1};
}

void Color::ToHsv(float& hue, float& saturation, float& value) const {
    float low = std::min({r, g, b}), range = std::max({r, g, b}) - low;
    value = low + range;
    saturation = value > 0 ? range / value : 0;
    if (range == 0)
        hue = 0;
    else if (value == r)
        hue = (g - b) / range / 6;
    else if (value == g)
        hue = (2 + (b - r) / range) / 6;
    else
        hue = (4 + (r - g) / range) / 6;
    if (hue < 0) hue += 1;
}

}  // namespace engine
