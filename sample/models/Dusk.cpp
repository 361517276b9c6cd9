// The valley at dusk, as a picture behind the first windows: a sky, a moon and three rows of hills.
#include "engine/math/Vec.h"
#include "engine/render/Image.h"
#include "sample/models/Models.h"
#include "sample/models/Palette.h"

namespace sample {
namespace {

constexpr int width = 640, height = 360;

// How high a row of hills stands at this place, firs on its ridge.
float Ridge(float x, int row) {
    const float hills = 0.5f - 0.13f * float(row) + 0.055f * Wave(x * 6 + float(row) * 9, 2.0f + float(row), 1.1f);
    const float tooth = std::fabs(std::fmod(x * (46 - 9 * float(row)) + float(row) * 0.37f, 1.0f) - 0.5f) * 2;
    const float grows = std::max(0.0f, Wave(x * 23, float(row) * 5, 1));
    return hills + (1 - tooth) * grows * (0.035f + 0.015f * float(row));
}

Color Sky(const Vec2& at) {
    constexpr Color high{0.09f, 0.11f, 0.24f, 1}, low{0.85f, 0.5f, 0.42f, 1};
    Color color = Lerp(low, high, Clamp01((at.y - 0.34f) * 1.75f));
    const float moon = Distance(Vec2{(at.x - 0.77f) * 16 / 9, at.y}, Vec2{0, 0.8f});
    color = Lerp(color, {0.99f, 0.93f, 0.78f, 1}, 0.28f * Clamp01(1 - moon * 4));
    return Lerp(color, {0.99f, 0.95f, 0.83f, 1}, Clamp01((0.055f - moon) * 200));
}

Color At(const Vec2& at) {
    constexpr Color rows[]{{0.42f, 0.33f, 0.43f, 1}, {0.22f, 0.22f, 0.34f, 1}, {0.1f, 0.12f, 0.2f, 1}};
    Color color = Sky(at);
    for (int row = 0; row < 3; ++row) color = Lerp(color, rows[row], Clamp01((Ridge(at.x, row) - at.y) * height));
    return color;
}

}  // namespace

void WriteDusk(const fs::path& target) {
    Image picture(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            picture.Set(x, y, At({(float(x) + 0.5f) / width, (float(y) + 0.5f) / height}).withAlpha(1));
    WriteAtomically(target / "ui/dusk.ab/dusk.atlas/dusk.png", EncodePng(picture));
}

}  // namespace sample
