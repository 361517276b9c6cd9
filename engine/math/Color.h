// A colour: red, green, blue and opacity, 0 to 1 (brighter than 1 is allowed).
#pragma once

#include "engine/math/Vec.h"

namespace engine {

struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    static const Color white, black, clear, red, green, blue, yellow, cyan, magenta, gray;

    static constexpr Color FromBytes(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) {
        return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
    }
    // Red, green, blue, opacity, each rounded to 0..255.
    std::array<uint8_t, 4> bytes() const {
        auto byte = [](float v) { return static_cast<uint8_t>(Clamp01(v) * 255 + 0.5f); };
        return {byte(r), byte(g), byte(b), byte(a)};
    }
    // Hue, saturation and value, each 0 to 1.
    static Color FromHsv(float hue, float saturation, float value);

    constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr float grayscale() const { return 0.299f * r + 0.587f * g + 0.114f * b; }
    constexpr Vec4 vec4() const { return {r, g, b, a}; }
};
BOOST_DESCRIBE_STRUCT(Color, (), (r, g, b, a))

inline constexpr Color Color::white{1, 1, 1, 1}, Color::black{0, 0, 0, 1}, Color::clear{0, 0, 0, 0},
    Color::red{1, 0, 0, 1}, Color::green{0, 1, 0, 1}, Color::blue{0, 0, 1, 1},
    Color::yellow{1, 235 / 255.0f, 4 / 255.0f, 1}, Color::cyan{0, 1, 1, 1}, Color::magenta{1, 0, 1, 1},
    Color::gray{0.5f, 0.5f, 0.5f, 1};

constexpr Color operator+(const Color& a, const Color& b) {
    return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a};
}
constexpr Color operator-(const Color& a, const Color& b) {
    return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a};
}
constexpr Color operator*(const Color& a, const Color& b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}
constexpr Color operator*(const Color& a, float f) {
    return {a.r * f, a.g * f, a.b * f, a.a * f};
}
constexpr bool operator==(const Color& a, const Color& b) {
    return a.vec4() == b.vec4();
}
constexpr Color LerpUnclamped(const Color& a, const Color& b, float t) {
    return a + (b - a) * t;
}
constexpr Color Lerp(const Color& a, const Color& b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}

}  // namespace engine
