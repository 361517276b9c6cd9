// One texture with the pictures of many letters, packed as they are needed.
#pragma once

#include "engine/math/Shapes.h"
#include "engine/render/Texture.h"
#include "engine/ui/text/FontFace.h"

namespace engine {

struct GlyphPicture {
    Rect uv, place;  // in the texture; in pixels from the letter's origin
    // The same, ready to be written: the corners from the upper left clockwise.
    std::array<Vec3, 4> corners{};
    std::array<Vec2, 4> uvs{};
    bool made = false;
};

class GlyphAtlas {
public:
    static constexpr int leastSize = 512, mostSize = 4096;

    GlyphAtlas();
    Texture& texture() const { return *texture_; }

    // The pictures of one face in one size. Good until the atlas is emptied.
    class Set {
    public:
        // None when it isn't made yet.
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

    // False when it was full: it has been emptied then, and is larger where it could grow. At its largest size it is
    // emptied only now and then; what has no room meanwhile isn't made, and stays unseen until somebody asks later.
    bool Put(const GlyphBitmap& bitmap, GlyphPicture& picture);

private:
    void Renew(int size);

    Strong<Texture> texture_;
    std::vector<std::pair<uint64_t, std::unique_ptr<Set>>> sets_;
    int x_ = 0, y_ = 0, rowHeight_ = 0;
    double renewedAt_ = 0;
};

}  // namespace engine
