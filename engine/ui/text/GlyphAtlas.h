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

    GlyphAtlas() { Renew(minSize, 0); }
    Texture& texture() const { return *texture_; }

    // The glyphs of one font file in one size.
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
        void ForAll(const std::function<void(GlyphPicture&)>& use) {
            for (const auto& page : pages_)
                if (page) std::ranges::for_each(*page, use);
        }

    private:
        std::vector<std::unique_ptr<std::array<GlyphPicture, 64>>> pages_;
    };
    Set& SetFor(uint64_t key);

    // Adds the image of a glyph. If there is no room, the atlas grows and keeps its images. At its largest size, it is
    // emptied, but only every few seconds; until then, glyphs without room aren't added and stay invisible, and can be
    // requested again later. Returns true if the texture has changed, so that all texts must get new vertices.
    bool Put(const GlyphBitmap& bitmap, GlyphPicture& picture);

private:
    bool HasRoom(const GlyphBitmap& bitmap);
    void Grow();
    void Empty();
    void Renew(int size, int kept);
    void ForAll(const std::function<void(GlyphPicture&)>& use) {
        for (auto& [key, set] : sets_) set->ForAll(use);
    }

    Strong<Texture> texture_;
    std::vector<std::pair<uint64_t, std::unique_ptr<Set>>> sets_;
    int x_ = 0, y_ = 0, rowHeight_ = 0;  // the place of the next image, and the height of its row
    int kept_ = 0;  // size of the square in the lower left corner with the images from before the atlas grew
    double renewedAt_ = 0;
};

}  // namespace engine
