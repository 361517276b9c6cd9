// Letters for texts, from one or several font files: the first that has a character draws it.
//
//     Strong<Font> font = Font::Load({"fonts/Latin.ttf", "fonts/Chinese.ttf"});
//     text.SetFont(font.get());
//
// Plain texts use pictures of the letters in just their size; text meshes use distances, which stay sharp in any.
#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/text/GlyphAtlas.h"

namespace engine {

class Font : public Asset {
public:
    static Strong<Font> Load(const std::vector<std::string>& paths);
    static Strong<Font> From(std::vector<std::shared_ptr<const Bytes>> files, std::string name);
    static Font& standard();  // the system's own, for texts without a font

    // Shares of the font size.
    float ascender() const { return faces_[0]->ascender(); }
    float descender() const { return faces_[0]->descender(); }
    // Draws letters when they are needed, instead of keeping a few that were drawn before.
    bool isDynamic() const { return true; }
    bool Has(char32_t character) { return FaceOf(character).second; }

    using Extra = std::vector<std::pair<size_t, ShapedLetter>>;
    void Shape(std::u32string_view text, ShapedLetter* letters, Extra& extra);
    static int64_t shapings;  // since the start

    enum Kind { Plain, Bold, Distances, BoldDistances };
    static constexpr int distanceSize = 40, distanceSpread = 5;  // of the pictures of distances
    // In which size to ask for a picture. Large letters are scaled from a few sizes, so that no text can fill the
    // texture with them.
    static int PictureSize(int pixelSize) {
        constexpr int lastExact = 96, largest = 256;
        int size = std::min(pixelSize, lastExact);
        while (size < pixelSize && size < largest) size = std::min(size * 5 / 4, largest);
        return size;
    }
    // None when there is no room for it: everything else is gone from the texture then, too.
    const GlyphPicture* Picture(const ShapedLetter& letter, int pixelSize, Kind kind) {
        const uint64_t key =
            uint64_t(uint32_t(pixelSize)) << 16 | uint64_t(letter.face) << 8 | uint64_t(kind) | 1u << 7;
        const GlyphPicture* known = key == lastKey_ ? lastSet_->Find(letter.glyph) : nullptr;
        return known ? known : MakePicture(letter, pixelSize, kind, key);
    }
    Texture& texture(Kind kind) const { return atlases_[kind >= Distances].texture(); }
    // The places of all letters in the texture are void, or the font is gone altogether.
    static Signal<void(Font& font)> textureRebuilt;

    BOOST_DESCRIBE_CLASS(Font, (Asset), (), (), ())

protected:
    void Dispose() override;

private:
    std::pair<uint8_t, bool> FaceOf(char32_t character);
    const GlyphPicture* MakePicture(const ShapedLetter& letter, int pixelSize, Kind kind, uint64_t key);

    std::vector<std::unique_ptr<FontFace>> faces_;
    std::array<GlyphAtlas, 2> atlases_;
    GlyphAtlas::Set* lastSet_ = nullptr;  // that was used last
    uint64_t lastKey_ = 0;
};

}  // namespace engine
