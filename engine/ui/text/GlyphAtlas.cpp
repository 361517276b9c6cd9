#include "engine/ui/text/GlyphAtlas.h"

#include "engine/core/Time.h"

namespace engine {

static constexpr int gap = 1;  // pixels between glyphs, so that neighbours don't bleed into each other
// The least time in seconds before a full atlas is emptied again. Emptying it causes all texts to be drawn again; texts
// that don't fit into it together would otherwise do that in every frame.
static constexpr double pause = 10;

GlyphAtlas::GlyphAtlas() {
    Renew(minSize);
}

void GlyphAtlas::Renew(int size) {
    std::vector<uint8_t> pixels(size_t(size) * size_t(size));
    texture_ = Texture::From(PixelFormat::R8, size, size, std::move(pixels));
    texture_->SetName("letters");
    texture_->SetWrap(TextureWrap::Clamp);
    sets_.clear();
    x_ = y_ = 4;  // the corner stays empty, for characters without an image
    rowHeight_ = 0;
    renewedAt_ = Time::exactUnscaledTime();
}

GlyphAtlas::Set& GlyphAtlas::SetFor(uint64_t key) {
    for (auto& [known, set] : sets_)
        if (known == key) return *set;
    return *sets_.emplace_back(key, std::make_unique<Set>()).second;
}

bool GlyphAtlas::Put(const GlyphBitmap& bitmap, GlyphPicture& picture) {
    const int size = texture_->width();
    if (x_ + bitmap.width + gap > size) {
        x_ = 4;
        y_ += rowHeight_ + gap;
        rowHeight_ = 0;
    }
    if (x_ + bitmap.width + gap > size || y_ + bitmap.height + gap > size) {
        // Too large for any atlas; stays invisible.
        if (std::max(bitmap.width, bitmap.height) + 8 > maxSize) return picture.made = true;
        if (size == maxSize && Time::exactUnscaledTime() < renewedAt_ + pause) return true;
        Renew(std::min(size * 2, maxSize));
        return false;
    }
    const Vec2 extent{float(bitmap.width), float(bitmap.height)};
    const Rect place{float(bitmap.left), float(bitmap.top) - extent.y, extent.x, extent.y};
    picture = {.place = place, .made = true};
    picture.corners = {Vec3{place.x, place.yMax(), 0},
                       {place.xMax(), place.yMax(), 0},
                       {place.xMax(), place.y, 0},
                       {place.x, place.y, 0}};
    if (bitmap.pixels.empty()) return true;
    texture_->Write({x_, y_, bitmap.width, bitmap.height}, bitmap.pixels);
    const float one = 1 / float(size);
    const Rect uv = picture.uv = {float(x_) * one, float(y_) * one, extent.x * one, extent.y * one};
    picture.uvs = {Vec2{uv.x, uv.yMax()}, {uv.xMax(), uv.yMax()}, {uv.xMax(), uv.y}, {uv.x, uv.y}};
    x_ += bitmap.width + gap;
    rowHeight_ = std::max(rowHeight_, bitmap.height);
    return true;
}

}  // namespace engine
