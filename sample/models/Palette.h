// Colours and hills that all maps share, and a measure for how far colours differ.
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Scalar.h"

namespace sample {

using namespace engine;

inline constexpr Color grass{0.42f, 0.58f, 0.28f, 1}, dryGrass{0.58f, 0.62f, 0.32f, 1}, path{0.66f, 0.55f, 0.39f, 1},
    stone{0.56f, 0.56f, 0.54f, 1};
inline constexpr Color bark{0.38f, 0.27f, 0.18f, 1}, leaves{0.32f, 0.55f, 0.24f, 1}, needles{0.16f, 0.38f, 0.26f, 1},
    blossom{0.93f, 0.68f, 0.72f, 1};
inline constexpr Color plaster{0.93f, 0.87f, 0.74f, 1}, timber{0.42f, 0.28f, 0.19f, 1}, tiles{0.71f, 0.31f, 0.2f, 1},
    slate{0.34f, 0.4f, 0.5f, 1};
inline constexpr Color wood{0.6f, 0.44f, 0.28f, 1}, glow{1.25f, 1.05f, 0.6f, 1}, water{0.3f, 0.55f, 0.68f, 1};

// Returns the difference of the colour channel that differs most.
inline float Difference(const Color& a, const Color& b) {
    return std::max({std::fabs(a.r - b.r), std::fabs(a.g - b.g), std::fabs(a.b - b.b)});
}

// Returns smooth hills and valleys between -1 and 1.
inline float Wave(float x, float z, float scale) {
    return std::sin(x * scale + std::sin(z * scale * 0.7f) * 1.7f) * std::cos(z * scale * 1.1f);
}

}  // namespace sample
