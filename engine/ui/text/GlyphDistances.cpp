#include "engine/ui/text/GlyphDistances.h"

namespace engine {
namespace {

constexpr int spread = distanceSpread;

class DistanceField {
public:
    explicit DistanceField(const GlyphBitmap& letter)
        : letter_(letter),
          width_(letter.width + 2 * spread),
          height_(letter.height + 2 * spread),
          covers_(size_t(width_) * size_t(height_)),
          squares_(covers_.size() + 1, float(spread * spread)) {
        const auto inside = [&](int y) { return size_t(y + spread) * size_t(width_) + size_t(spread); };
        for (int y = 0; y < letter.height; ++y)
            for (int x = 0; x < letter.width; ++x)
                covers_[inside(y) + size_t(x)] = float(letter.pixels[size_t(y * letter.width + x)]) / 255;
        for (int y = 0; y < letter.height; ++y)
            for (int x = 0; x < letter.width; ++x) Measure(inside(y) + size_t(x));
    }

    GlyphBitmap Take() const {
        GlyphBitmap result{letter_.left - spread, letter_.top + spread, width_, height_, {}};
        result.pixels.resize(covers_.size());
        constexpr float step = 128 / float(spread);
        for (size_t at = 0; at < covers_.size(); ++at) {
            const float distance = std::sqrt(squares_[at]) * step;
            result.pixels[at] = uint8_t(std::min(covers_[at] >= 0.5f ? 128 + distance : 128 - distance, 255.0f));
        }
        return result;
    }

private:
    // Adds the edge that runs through a partly covered pixel, or between a fully covered pixel and an empty neighbour.
    void Measure(size_t at) {
        const float* const cover = &covers_[at];
        const ptrdiff_t row = width_;
        if (*cover <= 0) return;
        if (*cover >= 1) {
            if (cover[1] <= 0) AddEdge(at, 1, 0, 0.5f);
            if (cover[-1] <= 0) AddEdge(at, -1, 0, 0.5f);
            if (cover[row] <= 0) AddEdge(at, 0, 1, 0.5f);
            if (cover[-row] <= 0) AddEdge(at, 0, -1, 0.5f);
            return;
        }
        // how much the cover decreases in this direction: compares the three neighbours on each side, of which the
        // middle one counts more
        auto slope = [&](ptrdiff_t ahead, ptrdiff_t beside) {
            constexpr float middle = 1.41421356f;
            return cover[beside - ahead] + middle * cover[-ahead] + cover[-beside - ahead] - cover[beside + ahead] -
                   middle * cover[ahead] - cover[ahead - beside];
        };
        const float right = slope(1, row), up = slope(row, 1), length = std::sqrt(right * right + up * up);
        if (length < 1e-4f) return AddEdge(at, 1, 0, *cover - 0.5f);
        AddEdge(at, right / length, up / length, Reach(std::abs(right) / length, std::abs(up) / length, *cover));
    }

    // Returns the distance of the edge from a pixel's centre, along the edge's normal (a, b), if `cover` is the share
    // of the pixel that is covered.
    static float Reach(float a, float b, float cover) {
        if (a < b) std::swap(a, b);
        // share of the pixel that is covered when the edge has just passed one of its corners
        const float corner = b / a / 2;
        if (cover < corner) return -(a + b) / 2 + std::sqrt(2 * a * b * cover);
        if (cover > 1 - corner) return (a + b) / 2 - std::sqrt(2 * a * b * (1 - cover));
        return (cover - 0.5f) * a;
    }

    // Adds a piece of the edge that is one pixel long. Its distance from the pixel's centre is `reach`, in the
    // direction (right, up), which leads out of the glyph.
    void AddEdge(size_t at, float right, float up, float reach) {
        // One more column than necessary, whose pixels are too far away to change: the compiler then uses SIMD.
        constexpr int columns = 2 * spread + 2;
        float* squares = &squares_[at - size_t(spread * width_ + spread)];
        for (int row = -spread; row <= spread; ++row, squares += width_) {
            const float above = float(row);
            for (int column = 0; column < columns; ++column) {
                const float beside = float(column - spread);
                const float across = beside * right + above * up - reach;
                const float along = std::max(std::abs(above * right - beside * up) - 0.5f, 0.0f);
                squares[column] = std::min(squares[column], across * across + along * along);
            }
        }
    }

    const GlyphBitmap& letter_;
    const int width_, height_;
    // for each pixel, the share that is covered, and the square of its distance from the edge
    std::vector<float> covers_, squares_;
};

}  // namespace

GlyphBitmap DistancesToEdge(const GlyphBitmap& letter) {
    return DistanceField(letter).Take();
}

}  // namespace engine
