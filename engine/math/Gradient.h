// Colours along a line from 0 to 1; colour and opacity have keys of their own.
#pragma once

#include "engine/math/Color.h"

namespace engine {

struct GradientColorKey {
    Color color;
    float time = 0;
};
BOOST_DESCRIBE_STRUCT(GradientColorKey, (), (color, time))

struct GradientAlphaKey {
    float alpha = 1, time = 0;
};
BOOST_DESCRIBE_STRUCT(GradientAlphaKey, (), (alpha, time))

// Fixed: a key's value holds from the previous key up to its own time.
enum class GradientMode { Blend = 0, Fixed = 1 };
BOOST_DESCRIBE_ENUM(GradientMode, Blend, Fixed)

struct Gradient {
    std::vector<GradientColorKey> colorKeys{{Color::white, 0}, {Color::white, 1}};  // sorted by time
    std::vector<GradientAlphaKey> alphaKeys{{1, 0}, {1, 1}};                        // sorted by time
    GradientMode mode = GradientMode::Blend;

    Color Evaluate(float time) const;
};
BOOST_DESCRIBE_STRUCT(Gradient, (), (colorKeys, alphaKeys, mode))

}  // namespace engine
