#include "engine/ui/text/GlyphAtlas.h"

#include "engine/core/Time.h"

namespace engine {

static constexpr int gap = 1;     // pixels between glyphs, so that neighbours don't bleed into each other
static constexpr int margin = 4;  // keeps the lower left corner empty, for characters without an image
// The least time in seconds before a full atlas is emptied again. Emptying it causes all texts to be drawn again; texts
// that don't fit into it together would otherwise do that in every frame.
static constexpr double pause = 10;

// Replaces the texture. The images of the present one stay in a square of the size `kept`.
void GlyphAtlas::Renew(int size, int kept) {
    std::vector<uint8_t> pixels(size_t(size) * size_t(size));
    for (size_t row = 0; row < size_t(kept); ++row)
        std::ranges::copy(texture_->pixels().subspan(row * size_t(kept), size_t(kept)),
                          pixels.begin() + ptrdiff_t(row * size_t(size)));
    texture_ = Texture::From(PixelFormat::R8, size, size, std::move(pixels));
    texture_->SetName("letters");
    texture_->SetWrap(TextureWrap::Clamp);
    kept_ = kept;
    x_ = std::max(kept, margin);
    y_ = rowHeight_ = 0;
    renewedAt_ = Time::exactUnscaledTime();
}

void GlyphAtlas::Grow() {
    Renew(texture_->width() * 2, texture_->width());
    ForAll([](GlyphPicture& picture) {
        const Rect& uv = picture.uv;
        picture.uv = {uv.x / 2, uv.y / 2, uv.width / 2, uv.height / 2};
        for (Vec2& corner : picture.uvs) corner = corner * 0.5f;
    });
}

void GlyphAtlas::Empty() {
    Renew(maxSize, 0);
    ForAll([](GlyphPicture& picture) { picture = {}; });
}

GlyphAtlas::Set& GlyphAtlas::SetFor(uint64_t key) {
    for (auto& [known, set] : sets_)
        if (known == key) return *set;
    return *sets_.emplace_back(key, std::make_unique<Set>()).second;
}

// Returns whether the image fits into the present row, or else into the next one, which then becomes the present one.
bool GlyphAtlas::HasRoom(const GlyphBitmap& bitmap) {
    const int size = texture_->width();
    if (x_ + bitmap.width + gap > size) {
        y_ += rowHeight_ + gap;
        x_ = y_ < kept_ ? kept_ : margin;
        rowHeight_ = 0;
    }
    return x_ + bitmap.width + gap <= size && y_ + bitmap.height + gap <= size;
}

bool GlyphAtlas::Put(const GlyphBitmap& bitmap, GlyphPicture& picture) {
    if (std::max(bitmap.width, bitmap.height) + 2 * margin > maxSize) {
        picture.made = true;  // too large for any atlas; stays invisible
        return false;
    }
    bool isRenewed = false;
    for (; !HasRoom(bitmap); isRenewed = true) {
        if (texture_->width() < maxSize)
            Grow();
        else if (Time::exactUnscaledTime() >= renewedAt_ + pause)
            Empty();
        else
            return isRenewed;
    }
    const Vec2 extent{float(bitmap.width), float(bitmap.height)};
    const Rect place{float(bitmap.left), float(bitmap.top) - extent.y, extent.x, extent.y};
    picture = {.place = place, .made = true};
    picture.corners = {Vec3{place.x, place.yMax(), 0},
                       {place.xMax(), place.yMax(), 0},
                       {place.xMax(), place.y, 0},
                       {place.x, place.y, 0}};
    if (bitmap.pixels.empty()) return isRenewed;
    texture_->Write({x_, y_, bitmap.width, bitmap.height}, bitmap.pixels);
    const float one = 1 / float(texture_->width());
    const Rect uv = picture.uv = {float(x_) * one, float(y_) * one, extent.x * one, extent.y * one};
    picture.uvs = {Vec2{uv.x, uv.yMax()}, {uv.xMax(), uv.yMax()}, {uv.xMax(), uv.y}, {uv.x, uv.y}};
    x_ += bitmap.width + gap;
    rowHeight_ = std::max(rowHeight_, bitmap.height);
    return isRenewed;
}

}  // namespace engine
