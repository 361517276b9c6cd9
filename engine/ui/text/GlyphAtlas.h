// A texture with the images of many glyphs, which are added when they are needed.
#pragma once

#include "engine/math/Shapes.h"
#include "engine/render/Texture.h"
#include "engine/ui/text/FontFace.h"

namespace engine {

struct GlyphPicture {
    // `uv` is the glyph's area in the texture, `place` its rectangle in pixels, relative to the glyph's origin
    Rect uv, place;
    // `place` and `uv` as vertices, clockwise from the upper left corner.
    std::array<Vec3, 4> corners{};
    std::array<Vec2, 4> uvs{};
    bool made = false;
};

class GlyphAtlas {
public:
    static constexpr int minSize = 512, maxSize = 4096;

    GlyphAtlas();
    Texture& texture() const { return *texture_; }

    // The glyphs of one font file in one size. Valid until the atlas is emptied.
    class Set {
    public:
        // Returns the glyph's image, or null if it hasn't been drawn yet.
        const GlyphPicture* Find(uint32_t glyph) const {
            const size_t page = glyph >> 6;
            if (page >= pages_.size() || !pages_[page]) return nullptr;
            const GlyphPicture& picture = (*pages_[page])[glyph & 63];
            return picture.made ? &picture : nullptr;
        }
        GlyphPicture& At(uint32_t glyph) {
            const size_t page = glyph >> 6;
            if (page >= pages_.size()) pages_.resize(page + 1);
            if (!pages_[page]) pages_[page] = std::make_unique<std::array<GlyphPicture, 64>>();
            return (*pages_[page])[glyph & 63];
        }

    private:
        std::vector<std::unique_ptr<std::array<GlyphPicture, 64>>> pages_;
    };
    Set& SetFor(uint64_t key);

    // Adds the image of a glyph. Returns false if the atlas was full. It has then been emptied and, if possible,
    // enlarged. At its largest size, it is emptied only every few seconds. Until then, glyphs without room aren't added
    // and stay invisible; they can be requested again later.
    bool Put(const GlyphBitmap& bitmap, GlyphPicture& picture);

private:
    void Renew(int size);

    Strong<Texture> texture_;
    std::vector<std::pair<uint64_t, std::unique_ptr<Set>>> sets_;
    int x_ = 0, y_ = 0, rowHeight_ = 0;
    double renewedAt_ = 0;
};

}  // namespace engine
