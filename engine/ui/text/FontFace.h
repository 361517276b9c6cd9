// One font file: which letters it has, how wide they are, how they look. The Font's own.
#pragma once

#include "engine/files/Bytes.h"

struct FT_FaceRec_;
struct hb_buffer_t;
struct hb_font_t;

namespace engine {

// One character of a text as its font wants it. Lengths are shares of the font size.
struct ShapedLetter {
    static constexpr uint32_t none = ~0u;  // drawn as part of an earlier one
    uint32_t glyph = 0;                    // 0: the font doesn't know it, and draws a box
    uint8_t face = 0;
    bool rightToLeft = false;
    float advance = 0, x = 0, y = 0;
};

struct GlyphBitmap {
    int left = 0, top = 0;  // from the letter's origin to the upper left pixel
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // rows from the bottom up
};

class FontFace {
public:
    // Throws FormatError with `name`.
    FontFace(std::shared_ptr<const Bytes> file, const std::string& name);
    ~FontFace();
    FontFace(const FontFace&) = delete;

    float ascender() const { return ascender_; }
    float descender() const { return descender_; }  // below the line, positive

    struct Letter {
        uint32_t glyph = 0;
        float advance = 0;
    };
    const Letter& Find(char32_t character) {
        const std::unique_ptr<std::array<Letter, 256>>& page = letters_[std::min<char32_t>(character, 0x10FFFF) >> 8];
        return page ? (*page)[character & 0xFF] : FindNew(character);
    }
    // For texts of plain letters that are all here; false, with nothing said, for others.
    bool ShapePlain(std::u32string_view text, uint8_t face, ShapedLetter* letters);

    // All characters must be this face's. Gives one letter for each; further glyphs of one character go to `extra`,
    // with its place in the text.
    void Shape(std::u32string_view text, ShapedLetter* letters, std::vector<std::pair<size_t, ShapedLetter>>& extra);

    GlyphBitmap Draw(uint32_t glyph, int pixelSize, bool bold);
    // How far each pixel lies from the edge: 128 on it, more inside; `spread` pixels reach from 0 to 255.
    GlyphBitmap DrawDistances(uint32_t glyph, int pixelSize, int spread, bool bold);

private:
    struct Library;
    // Whether two neighbours change each other: 0 when not, else by how much the first one's advance grows.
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
    float ascender_ = 1, descender_ = 0.25f, unit_ = 1;              // font units in shares of the size
    std::vector<std::unique_ptr<std::array<Letter, 256>>> letters_;  // by character / 256
    std::vector<int16_t> pairs_;                                     // of ASCII characters
};

}  // namespace engine
