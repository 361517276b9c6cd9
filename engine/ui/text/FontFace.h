// One font file: the characters that it contains, their widths, and images of their glyphs. Internal to Font.
#pragma once

#include "engine/files/Bytes.h"

struct FT_FaceRec_;
struct hb_buffer_t;
struct hb_font_t;

namespace engine {

// How a font draws one character of a text. Lengths are relative to the font size.
struct ShapedLetter {
    // value of `glyph` for a character that is drawn as a part of a previous one, as in a ligature
    static constexpr uint32_t none = ~0u;
    uint32_t glyph = 0;  // 0: the font doesn't contain the character, and draws a box
    uint8_t face = 0;
    bool rightToLeft = false;
    float advance = 0, x = 0, y = 0;
};

struct GlyphBitmap {
    int left = 0, top = 0;  // offset from the glyph's origin to its upper left pixel
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // rows from the bottom up
};

class FontFace {
public:
    // Throws FormatError, with `name` in its message, if the file is no font with outlines.
    FontFace(std::shared_ptr<const Bytes> file, const std::string& name);
    ~FontFace();
    FontFace(const FontFace&) = delete;

    float ascender() const { return ascender_; }
    float descender() const { return descender_; }  // how far glyphs reach below the baseline, as a positive number

    struct Letter {
        uint32_t glyph = 0;
        float advance = 0;
    };
    const Letter& Find(char32_t character) {
        const std::unique_ptr<std::array<Letter, 256>>& page = letters_[std::min<char32_t>(character, 0x10FFFF) >> 8];
        return page ? (*page)[character & 0xFF] : FindNew(character);
    }
    // Shapes a text of ASCII characters, faster than `Shape`. Returns false if that isn't possible; `letters` is
    // undefined then.
    bool ShapePlain(std::u32string_view text, uint8_t face, ShapedLetter* letters);

    // Requires that the font contains all characters. Writes one letter for each character. Additional glyphs of a
    // character are added to `extra`, with the character's index in the text.
    void Shape(std::u32string_view text, ShapedLetter* letters, std::vector<std::pair<size_t, ShapedLetter>>& extra);

    GlyphBitmap Draw(uint32_t glyph, int pixelSize, bool bold);
    GlyphBitmap DrawDistances(uint32_t glyph, int pixelSize, bool bold);  // see GlyphDistances.h

private:
    struct Library;
    // The effect of two neighbours on each other: 0 if there is none, otherwise the change of the first one's width in
    // font units. `entangled` stands for any other effect.
    static constexpr int16_t unknownPair = -32768, entangled = -32767;
    const Letter& FindNew(char32_t character);
    int16_t Pair(char32_t first, char32_t second);
    bool ShapeSimple(std::u32string_view text, ShapedLetter* letters);
    void ShapeFully(std::u32string_view text, ShapedLetter* letters,
                    std::vector<std::pair<size_t, ShapedLetter>>& extra);
    GlyphBitmap TakeBitmap() const;
    bool Load(uint32_t glyph, int pixelSize, bool bold);

    std::shared_ptr<const Bytes> file_;
    FT_FaceRec_* face_ = nullptr;
    hb_font_t* shaper_ = nullptr;
    hb_buffer_t* buffer_ = nullptr;
    // `unit_` converts font units to shares of the font size
    float ascender_ = 1, descender_ = 0.25f, unit_ = 1;
    std::vector<std::unique_ptr<std::array<Letter, 256>>> letters_;  // in pages of 256 characters
    // the results of Pair for all pairs of ASCII characters; `unknownPair` until Pair has been called
    std::vector<int16_t> pairs_;
};

}  // namespace engine
