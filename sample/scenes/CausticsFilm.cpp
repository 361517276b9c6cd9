/*
 * Paints a looping film of water light into one image of 256 by 256 pixels. Each pixel of each
 * frame adds up two sets of waves, a strong and a weaker one, and the result goes into one colour
 * channel of one cell. The seeds are fixed, so each call gives the same film.
 */
#include "sample/scenes/CausticsFilm.h"

#include "engine/math/Random.h"

namespace sample {

using namespace engine;

namespace {

constexpr int frames = 48, side = 64;

// Sine waves over a tile that repeat in space and time: the last frame leads back to the first. Light gathers where the
// waves cancel out.
class Waves {
public:
    explicit Waves(uint32_t seed) {
        Random chance(seed);
        // Whole numbers of waves across the tile and of turns per film make the edges and the ends
        // meet; the random start merely shifts a wave.
        for (Wave& wave : waves_)
            wave = {float(chance.Range(-3, 4)), float(chance.Range(-3, 4)), float(chance.Range(0, 2) * 2 - 1),
                    chance.Range(0.0f, 1.0f)};
    }
    float BrightnessAt(float x, float y, float time) const {
        float height = 0;
        for (const Wave& wave : waves_)
            height += std::sin((wave.x * x + wave.y * y + wave.turns * time + wave.start) * 2 * kPi);
        // Gives 1 where the waves cancel out, about 0.22 at a height of 0.5 and 0.05 at 1, which
        // leaves thin bright lines on a dark ground.
        return std::exp(-3 * std::fabs(height));
    }

private:
    struct Wave {
        float x, y, turns, start;
    };
    std::array<Wave, 7> waves_;
};

}  // namespace

Image CausticsFilm() {
    const Waves broad(3), fine(11);
    Image film(side * 4, side * 4);
    for (int frame = 0; frame < frames; ++frame)
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                const float u = float(x) / side, v = float(y) / side, time = float(frame) / frames;
                const float light =
                    Clamp01(0.7f * broad.BrightnessAt(u, v, time) + 0.5f * fine.BrightnessAt(u, v, time));
                // Frame 21 is cell 5, in the second column and second row, so it starts at pixel
                // (64, 64), and goes into green.
                const int cell = frame % 16, left = cell % 4 * side + x, bottom = cell / 4 * side + y;
                // Read first, because the pixel may already hold the light of other frames in its
                // other channels.
                Color all = film.At(left, bottom);
                (frame < 16 ? all.r : frame < 32 ? all.g : all.b) = light;
                all.a = 1;
                film.Set(left, bottom, all);
            }
    return film;
}

}  // namespace sample
