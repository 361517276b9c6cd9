// A font for texts, made from one or several files. Each character is drawn with the first file that contains it.
//
//     Strong<Font> font = Font::Load({"fonts/Latin.ttf", "fonts/Chinese.ttf"});
//     text.SetFont(font.get());
//
// Plain texts use images of the glyphs in exactly their size. Text meshes use distance fields, which stay sharp at any
// size.
#pragma once

#include "engine/ui/text/GlyphAtlas.h"

namespace engine {

class Font : public Asset {
public:
    static Strong<Font> Load(const std::vector<std::string>& paths);
    static Strong<Font> From(std::vector<std::shared_ptr<const Bytes>> files, std::string name);
    static Font& standard();  // the system's font, for texts that don't have another one

    // Relative to the font size.
    float ascender() const { return faces_[0]->ascender(); }
    float descender() const { return faces_[0]->descender(); }
    // Returns true, since glyphs are drawn when they are needed and not in advance.
    bool isDynamic() const { return true; }
    bool Has(char32_t character) { return FaceOf(character).second; }

    using Extra = std::vector<std::pair<size_t, ShapedLetter>>;
    // Requires a text with a single writing direction.
    void Shape(std::u32string_view text, ShapedLetter* letters, Extra& extra, bool rightToLeft = false);
    static int64_t shapings;  // number of calls of Shape since the program's start

    enum Kind { Plain, Bold, Distances, BoldDistances };
    static constexpr int distanceSize = 40;  // font size for distance fields, in pixels
    // Returns the size in which to request the image of a glyph. Large glyphs are scaled from a few sizes, so that no
    // text can fill the texture with them.
    static int PictureSize(int pixelSize) {
        constexpr int lastExact = 96, largest = 256;
        int size = std::min(pixelSize, lastExact);
        while (size < pixelSize && size < largest) size = std::min(size * 5 / 4, largest);
        return size;
    }
    // Returns the image of a glyph, and draws it first if necessary. If the texture was full, all texts are then told to
    // request their images again, since these have moved.
    const GlyphPicture& Picture(const ShapedLetter& letter, int pixelSize, Kind kind) {
        const uint64_t key =
            uint64_t(uint32_t(pixelSize)) << 16 | uint64_t(letter.face) << 8 | uint64_t(kind) | 1u << 7;
        const GlyphPicture* known = key == lastKey_ ? lastSet_->Find(letter.glyph) : nullptr;
        return known ? *known : MakePicture(letter, pixelSize, kind, key);
    }
    Texture& texture(Kind kind) const { return atlases_[kind >= Distances].texture(); }

    BOOST_DESCRIBE_CLASS(Font, (Asset), (), (), ())

protected:
    void Dispose() override;

private:
    std::pair<uint8_t, bool> FaceOf(char32_t character);
    const GlyphPicture& MakePicture(const ShapedLetter& letter, int pixelSize, Kind kind, uint64_t key);

    std::vector<std::unique_ptr<FontFace>> faces_;
    std::array<GlyphAtlas, 2> atlases_;
    GlyphAtlas::Set* lastSet_ = nullptr;  // the set that was used last
    uint64_t lastKey_ = 0;
};

}  // namespace engine
