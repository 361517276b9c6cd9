// Paints the valley at dusk, the background of the first windows: a sky, a moon and three rows of hills. Also builds
// the shore on which the three heroes stand when the player chooses one.
#include "engine/math/Vec.h"
#include "engine/render/Image.h"
#include "sample/models/Models.h"
#include "sample/models/Palette.h"
#include "sample/models/Shape.h"

namespace sample {
namespace {

constexpr int width = 1280, height = 720;

// Returns the height of a row of hills at `x`, including the firs on its ridge.
float Ridge(float x, int row) {
    const float hills = 0.5f - 0.13f * float(row) + 0.055f * Wave(x * 6 + float(row) * 9, 2.0f + float(row), 1.1f);
    const float tooth = std::fabs(std::fmod(x * (46 - 9 * float(row)) + float(row) * 0.37f, 1.0f) - 0.5f) * 2;
    const float grows = std::max(0.0f, Wave(x * 23, float(row) * 5, 1));
    return hills + (1 - tooth) * grows * (0.035f + 0.015f * float(row));
}

Color Sky(const Vec2& at) {
    constexpr Color high{0.09f, 0.11f, 0.24f, 1}, low{0.85f, 0.5f, 0.42f, 1};
    Color color = Lerp(low, high, Clamp01((at.y - 0.34f) * 1.75f));
    const float moon = Distance(Vec2{(at.x - 0.84f) * 16 / 9, at.y}, Vec2{0, 0.8f});
    color = Lerp(color, {0.99f, 0.93f, 0.78f, 1}, 0.28f * Clamp01(1 - moon * 4));
    return Lerp(color, {0.99f, 0.95f, 0.83f, 1}, Clamp01((0.055f - moon) * 200));
}

Color At(const Vec2& at) {
    constexpr Color rows[]{{0.42f, 0.33f, 0.43f, 1}, {0.22f, 0.22f, 0.34f, 1}, {0.1f, 0.12f, 0.2f, 1}};
    Color color = Sky(at);
    for (int row = 0; row < 3; ++row) color = Lerp(color, rows[row], Clamp01((Ridge(at.x, row) - at.y) * height));
    return color;
}

// ---- the shore

MeshData Sheet(const Vec3& corner, const Vec3& right, const Vec3& up) {
    const Vec3 normal = Cross(up, right).normalized();
    MeshData sheet{.positions = {corner, corner + up, corner + up + right, corner + right}};
    sheet.normals.assign(4, normal);
    sheet.colors.assign(4, Color::white);
    sheet.uvs[0] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    sheet.indices = {0, 1, 2, 0, 2, 3};
    sheet.parts = {{0, 6}};
    sheet.bounds = Bounds::MinMax(Min(corner, corner + up + right), Max(corner, corner + up + right));
    return sheet;
}

// The flat stones on which the heroes stand, and two banks for reeds and firs.
MeshData Shore() {
    Shape shore;
    for (const float x : {-1.75f, 0.0f, 1.75f})
        shore.Lathe({{-0.3f, 0.62f}, {0.02f, 0.6f}, {0.06f, 0.52f}, {0.07f, 0}}, stone * (1 - 0.04f * std::fabs(x)), 11,
                    {x, 0, 0});
    shore.Blob({-8.5f, -0.5f, 6}, {5, 1.1f, 3.6f}, grass * 0.8f, 0.1f);
    shore.Blob({8, -0.5f, 8}, {4.6f, 1, 4}, grass * 0.75f, 0.1f);
    return shore.Finish();
}

// A wide version of the sky. The hills are a little lower than in the picture behind the windows and continue on both
// sides.
Image WideSky() {
    Image sky(2048, 512);
    for (int y = 0; y < sky.height; ++y)
        for (int x = 0; x < sky.width; ++x)
            sky.Set(
                x, y,
                At({0.62f + 1.9f * (float(x) / float(sky.width) - 0.5f), 0.22f + 0.74f * float(y) / float(sky.height)})
                    .withAlpha(1));
    return sky;
}

}  // namespace

void WriteDusk(const fs::path& target) {
    Image picture(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            picture.Set(x, y, At({(float(x) + 0.5f) / width, (float(y) + 0.5f) / height}).withAlpha(1));
    WriteGenerated(target / "ui/dusk.ab/dusk.atlas/dusk.png", EncodePng(picture));

    const fs::path shore = target / "stage/shore.ab";
    WriteGenerated(shore / "Dusk.png", EncodePng(WideSky()));
    WriteGenerated(shore / "Sky.mesh", Sheet({-30, -0.2f, 28}, {60, 0, 0}, {0, 13.1f, 0}).Write());
    WriteGenerated(shore / "Water.mesh", Sheet({-30, 0, -8}, {60, 0, 0}, {0, 0, 37}).Write());
    WriteGenerated(shore / "Shore.mesh", Shore().Write());
}

}  // namespace sample
