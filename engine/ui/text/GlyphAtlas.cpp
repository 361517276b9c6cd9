#include "engine/ui/text/GlyphAtlas.h"

namespace engine {

static constexpr int gap = 1;  // so that neighbours don't shine through

GlyphAtlas::GlyphAtlas() {
    Renew(leastSize);
}

void GlyphAtlas::Renew(int size) {
    std::vector<uint8_t> pixels(size_t(size) * size_t(size));
    texture_ = Texture::From(PixelFormat::R8, size, size, std::move(pixels));
    texture_->SetName("letters");
    texture_->SetWrap(TextureWrap::Clamp);
    sets_.clear();
    x_ = y_ = 4;  // the corner stays clear, for what is only reserved
    rowHeight_ = 0;
    ++generation_;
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
    if (y_ + bitmap.height + gap > size) {
        Renew(std::min(size * 2, mostSize));
        return false;
    }
    picture = {{}, float(bitmap.left), float(bitmap.top), float(bitmap.width), float(bitmap.height), true};
    if (bitmap.pixels.empty()) return true;
    texture_->Write({x_, y_, bitmap.width, bitmap.height}, bitmap.pixels);
    const float one = 1 / float(size);
    picture.uv = {float(x_) * one, float(y_) * one, float(bitmap.width) * one, float(bitmap.height) * one};
    x_ += bitmap.width + gap;
    rowHeight_ = std::max(rowHeight_, bitmap.height);
    return true;
}

}  // namespace engine
