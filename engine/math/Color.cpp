#include "engine/math/Color.h"

namespace engine {

Color Color::FromHsv(float hue, float saturation, float value) {
    auto channel = [&](float offset) {
        float k = std::fmod(offset + hue * 6, 6.0f);
        return value - value * saturation * Clamp01(std::min(k, 4 - k));
    };
    return {channel(5), channel(3), channel(1), 1};
}

}  // namespace engine
