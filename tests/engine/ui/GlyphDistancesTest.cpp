/*
 * Draws three shapes given by distance formulas into 30 by 30 coverage bitmaps, turns each into a
 * distance bitmap and compares it with the formula at pixel centers. The result must be larger by
 * the spread on each side, so its pixel (x + spread, y + spread) belongs to pixel (x, y) of the
 * letter.
 */
#include "engine/ui/text/GlyphDistances.h"

#include <gtest/gtest.h>

#include "engine/math/Vec.h"

namespace engine {
namespace {

// A shape given by a formula: how far inside of it a point lies, negative outside.
struct Shape {
    const char* name;
    float (*inside)(Vec2);
};

float Disc(Vec2 p) {
    return 9.3f - Distance(p, {15.2f, 14.7f});
}
float SlantedBar(Vec2 p) {
    // The factors 0.8 and 0.6 form a unit vector, so this is a true distance in pixels.
    return 4.4f - std::abs((p.x - 15.3f) * 0.8f + (p.y - 15.6f) * 0.6f);
}
float BarOfWholePixels(Vec2 p) {
    return 3 - std::abs(p.x - 15);
}

TEST(GlyphDistancesTest, DistancesMatchTheFormulasOfSimpleShapes) {
    constexpr int size = 30, spread = distanceSpread, fine = 16;
    for (const Shape& shape : {Shape{"disc", Disc}, {"slanted bar", SlantedBar}, {"bar", BarOfWholePixels}}) {
        GlyphBitmap letter{2, 20, size, size, std::vector<uint8_t>(size * size)};
        for (int i = 0; i < size * size; ++i) {
            int covered = 0;
            // Tests 16 by 16 points per pixel; all 256 inside give 256 * 255 / 256 = 255.
            for (int part = 0; part < fine * fine; ++part)
                covered += shape.inside({float(i % size) + (float(part % fine) + 0.5f) / fine,
                                         float(i / size) + (float(part / fine) + 0.5f) / fine}) > 0;
            letter.pixels[size_t(i)] = uint8_t(covered * 255 / (fine * fine));
        }
        const GlyphBitmap distances = DistancesToEdge(letter);
        ASSERT_EQ(distances.width, size + 2 * spread);
        EXPECT_EQ(distances.left, letter.left - spread);
        EXPECT_EQ(distances.top, letter.top + spread);
        // The bars end at the bitmap's upper and lower border, so rows beyond it aren't compared.
        for (int y = spread; y < size - spread; ++y)
            for (int x = 0; x < size; ++x) {
                // The edge is stored as 128 and a distance of spread pixels as 128 more or less,
                // clamped to a byte.
                const float inside = shape.inside({float(x) + 0.5f, float(y) + 0.5f}) * 128 / spread;
                const uint8_t measured = distances.pixels[size_t((y + spread) * distances.width + x + spread)];
                EXPECT_NEAR(measured, std::clamp(128 + inside, 0.0f, 255.0f), 4) << shape.name << " " << x << " " << y;
            }
    }
}

}  // namespace
}  // namespace engine
