#include "engine/ui/text/GlyphDistances.h"

namespace engine {
namespace {

class DistanceField {
public:
    DistanceField(const GlyphBitmap& letter, int spread)
        : letter_(letter),
          spread_(spread),
          width_(letter.width + 2 * spread),
          height_(letter.height + 2 * spread),
          squares_(size_t(width_) * size_t(height_), float(spread * spread)) {
        for (int y = 0; y < letter.height; ++y)
            for (int x = 0; x < letter.width; ++x) Measure(x, y);
    }

    GlyphBitmap Take() const {
        GlyphBitmap result{letter_.left - spread_, letter_.top + spread_, width_, height_, {}};
        result.pixels.resize(squares_.size());
        const float step = 128 / float(spread_);
        for (int y = 0; y < height_; ++y)
            for (int x = 0; x < width_; ++x) {
                const size_t at = size_t(y) * size_t(width_) + size_t(x);
                const float distance = std::sqrt(squares_[at]) * step;
                const bool isInside = Cover(x - spread_, y - spread_) >= 0.5f;
                result.pixels[at] = uint8_t(std::min(isInside ? 128 + distance : 128 - distance, 255.0f));
            }
        return result;
    }

private:
    float Cover(int x, int y) const {
        if (x < 0 || y < 0 || x >= letter_.width || y >= letter_.height) return 0;
        return float(letter_.pixels[size_t(y) * size_t(letter_.width) + size_t(x)]) / 255;
    }

    // Adds the edge that runs through a partly covered pixel, or between a fully covered pixel and an empty neighbour.
    void Measure(int x, int y) {
        const float cover = Cover(x, y);
        if (cover <= 0) return;
        if (cover >= 1) {
            for (const auto& [right, up] : {std::pair(1, 0), std::pair(-1, 0), std::pair(0, 1), std::pair(0, -1)})
                if (Cover(x + right, y + up) <= 0) AddEdge(x, y, float(right), float(up), 0.5f);
            return;
        }
        // how much the cover decreases in this direction: compares the three neighbours on each side, of which the
        // middle one counts more
        auto slope = [&](int right, int up) {
            constexpr float middle = 1.41421356f;
            return Cover(x - right + up, y - up + right) + middle * Cover(x - right, y - up) +
                   Cover(x - right - up, y - up - right) - Cover(x + right + up, y + up + right) -
                   middle * Cover(x + right, y + up) - Cover(x + right - up, y + up - right);
        };
        const float right = slope(1, 0), up = slope(0, 1), length = std::hypot(right, up);
        if (length < 1e-4f) return AddEdge(x, y, 1, 0, cover - 0.5f);
        AddEdge(x, y, right / length, up / length, Reach(std::abs(right) / length, std::abs(up) / length, cover));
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
    void AddEdge(int x, int y, float right, float up, float reach) {
        const int left = x + spread_, low = y + spread_;
        const int first = std::max(left - spread_, 0), last = std::min(left + spread_, width_ - 1);
        for (int row = std::max(low - spread_, 0); row <= std::min(low + spread_, height_ - 1); ++row) {
            float* squares = &squares_[size_t(row) * size_t(width_)];
            const float above = float(row - low);
            for (int column = first; column <= last; ++column) {
                const float beside = float(column - left);
                const float across = beside * right + above * up - reach;
                const float along = std::max(std::abs(above * right - beside * up) - 0.5f, 0.0f);
                squares[column] = std::min(squares[column], across * across + along * along);
            }
        }
    }

    const GlyphBitmap& letter_;
    const int spread_, width_, height_;
    std::vector<float> squares_;
};

}  // namespace

GlyphBitmap DistancesToEdge(const GlyphBitmap& letter, int spread) {
    return DistanceField(letter, spread).Take();
}

}  // namespace engine
