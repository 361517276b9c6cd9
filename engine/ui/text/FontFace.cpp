#include "engine/ui/text/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MULTIPLE_MASTERS_H
#include FT_OUTLINE_H
#include <hb-ft.h>
#include <hb-ot.h>

#include "engine/core/Errors.h"
#include "engine/ui/text/GlyphDistances.h"

namespace engine {
namespace {

constexpr char32_t firstPaired = 0x20, endPaired = 0x7F, pairCount = endPaired - firstPaired;

bool IsPaired(char32_t c) {
    return c >= firstPaired && c < endPaired;
}

// Returns the character whose glyph is drawn: a no-break space looks like a normal one.
char32_t Looks(char32_t c) {
    return c == 0xA0 ? ' ' : c;
}

// Returns whether a character never changes the look of its neighbours: Chinese and Japanese characters and
// punctuation.
bool IsAlone(char32_t c) {
    return (c >= 0x2E80 && c < 0x3040 && !(c >= 0x302A && c < 0x3030)) || (c >= 0x3100 && c < 0x3130) ||
           (c >= 0x31A0 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF01 && c < 0xFF61) ||
           (c >= 0x20000 && c < 0x30000);
}

// Variable fonts contain all weights. Without a choice, many of them are drawn in their thinnest one.
void ChooseRegularWeight(FT_Library library, FT_Face face, hb_font_t* shaper) {
    constexpr hb_variation_t regular{HB_TAG('w', 'g', 'h', 't'), 400};
    FT_MM_Var* axes = nullptr;
    if (FT_Get_MM_Var(face, &axes)) return;  // not a variable font
    std::vector<FT_Fixed> design;
    for (const FT_Var_Axis& axis : std::span(axes->axis, axes->num_axis))
        design.push_back(axis.tag == regular.tag ? FT_Fixed(regular.value) << 16 : axis.def);
    FT_Set_Var_Design_Coordinates(face, FT_UInt(design.size()), design.data());
    FT_Done_MM_Var(library, axes);
    hb_font_set_variations(shaper, &regular, 1);
}

}  // namespace

struct FontFace::Library {
    FT_Library handle = nullptr;
    Library() {
        if (FT_Init_FreeType(&handle)) throw InvalidOperation("the font library can't be initialized");
    }
    static FT_Library Get() {
        static auto* library = new Library;
        return library->handle;
    }
};

FontFace::FontFace(std::shared_ptr<const Bytes> file, const std::string& name)
    : file_(std::move(file)), letters_(0x1100) {
    if (FT_New_Memory_Face(Library::Get(), file_->data(), FT_Long(file_->size()), 0, &face_) ||
        !FT_IS_SCALABLE(face_)) {
        if (face_) FT_Done_Face(face_);
        throw FormatError(fmt::format("\"{}\" is not an outline font", name));
    }
    unit_ = 1 / float(face_->units_per_EM);
    ascender_ = float(face_->ascender) * unit_;
    descender_ = -float(face_->descender) * unit_;
    hb_blob_t* blob = hb_blob_create(reinterpret_cast<const char*>(file_->data()), unsigned(file_->size()),
                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    shaper_ = hb_font_create(face);  // measures in font units
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    ChooseRegularWeight(Library::Get(), face_, shaper_);
    buffer_ = hb_buffer_create();
    pairs_.assign(pairCount * pairCount, unknownPair);
}

FontFace::~FontFace() {
    hb_buffer_destroy(buffer_);
    hb_font_destroy(shaper_);
    FT_Done_Face(face_);
}

const FontFace::Letter& FontFace::FindNew(char32_t character) {
    character = std::min<char32_t>(character, 0x10FFFF);
    std::unique_ptr<std::array<Letter, 256>>& page = letters_[character >> 8];
    if (!page) {
        page = std::make_unique<std::array<Letter, 256>>();
        for (uint32_t i = 0; i < 256; ++i) {
            hb_codepoint_t glyph = 0;
            if (!hb_font_get_nominal_glyph(shaper_, (character & ~0xFFu) | i, &glyph)) continue;
            (*page)[i] = {glyph, float(hb_font_get_glyph_h_advance(shaper_, glyph)) * unit_};
        }
    }
    return (*page)[character & 0xFF];
}

// ---- shaping

int16_t FontFace::Pair(char32_t first, char32_t second) {
    int16_t& known = pairs_[(first - firstPaired) * pairCount + second - firstPaired];
    if (known != unknownPair) return known;
    known = entangled;
    const uint32_t text[] = {first, second};
    hb_buffer_clear_contents(buffer_);
    hb_buffer_add_utf32(buffer_, text, 2, 0, 2);
    hb_buffer_guess_segment_properties(buffer_);
    hb_shape(shaper_, buffer_, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer_, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer_, &count);
    if (count != 2 || glyphs[0].codepoint != Find(first).glyph || glyphs[1].codepoint != Find(second).glyph)
        return known;
    // In fonts with an older kerning table, half of the change is applied to the second glyph. Only the sum is visible.
    const hb_position_t moved = places[1].x_offset;
    if (places[0].x_offset || places[0].y_offset || places[1].y_offset) return known;
    if (places[1].x_advance - moved != hb_font_get_glyph_h_advance(shaper_, glyphs[1].codepoint)) return known;
    return known = int16_t(places[0].x_advance - hb_font_get_glyph_h_advance(shaper_, glyphs[0].codepoint) + moved);
}

bool FontFace::ShapePlain(std::u32string_view text, uint8_t face, ShapedLetter* letters) {
    char32_t before = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const char32_t c = Looks(text[i]);
        if (!IsPaired(c)) return false;
        const Letter& letter = Find(c);
        if (!letter.glyph) return false;
        if (before) {
            const int16_t known = pairs_[(before - firstPaired) * pairCount + c - firstPaired],
                          change = known == unknownPair ? Pair(before, c) : known;
            if (change == entangled) return false;
            letters[i - 1].advance += float(change) * unit_;
        }
        letters[i] = {letter.glyph, face, false, letter.advance, 0, 0};
        before = c;
    }
    return true;
}

// Composes the text from the known widths of characters and pairs. Returns false if neighbours affect each other in any
// other way than by their distance.
bool FontFace::ShapeSimple(std::u32string_view text, ShapedLetter* letters) {
    for (size_t i = 0; i < text.size(); ++i) {
        const char32_t c = Looks(text[i]), next = i + 1 < text.size() ? Looks(text[i + 1]) : 0;
        const Letter& letter = Find(c);
        letters[i].glyph = letter.glyph;
        letters[i].advance = letter.glyph ? letter.advance : float(hb_font_get_glyph_h_advance(shaper_, 0)) * unit_;
        if (!IsPaired(c) || !IsPaired(next)) continue;
        const int16_t change = Pair(c, next);
        if (change == entangled) return false;
        letters[i].advance += float(change) * unit_;
    }
    return true;
}

void FontFace::ShapeFully(std::u32string_view text, ShapedLetter* letters,
                          std::vector<std::pair<size_t, ShapedLetter>>& extra) {
    hb_buffer_clear_contents(buffer_);
    hb_buffer_add_utf32(buffer_, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), 0, int(text.size()));
    const bool rightToLeft = letters[0].rightToLeft;
    hb_buffer_set_direction(buffer_, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer_);
    hb_shape(shaper_, buffer_, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer_, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer_, &count);
    for (size_t i = 0; i < text.size(); ++i) letters[i] = {ShapedLetter::none, letters[i].face, rightToLeft, 0, 0, 0};
    std::vector<bool> taken(text.size());
    for (unsigned i = 0; i < count; ++i) {
        const size_t at = glyphs[i].cluster;
        ShapedLetter letter{glyphs[i].codepoint,
                            letters[at].face,
                            rightToLeft,
                            float(places[i].x_advance) * unit_,
                            float(places[i].x_offset) * unit_,
                            float(places[i].y_offset) * unit_};
        if (!taken[at]) {
            letters[at] = letter;
        } else {  // a further glyph of the same character: placed after the previous ones
            letter.x += letters[at].advance;
            letters[at].advance += letter.advance;
            letter.advance = 0;
            extra.emplace_back(at, letter);
        }
        taken[at] = true;
    }
}

// The caller has set `face` and `rightToLeft` of each letter. All of them have the same direction.
void FontFace::Shape(std::u32string_view text, ShapedLetter* letters,
                     std::vector<std::pair<size_t, ShapedLetter>>& extra) {
    if (letters[0].rightToLeft) return ShapeFully(text, letters, extra);
    // Chinese characters don't affect their neighbours. All others may do so, and are shaped together.
    for (size_t start = 0, end; start < text.size(); start = end) {
        const bool alone = IsAlone(text[start]);
        bool simple = true;
        for (end = start; end < text.size() && IsAlone(text[end]) == alone; ++end)
            simple = simple && (alone || IsPaired(Looks(text[end])));
        const std::u32string_view run = text.substr(start, end - start);
        if (simple && ShapeSimple(run, letters + start)) continue;
        const size_t known = extra.size();
        ShapeFully(run, letters + start, extra);
        for (size_t i = known; i < extra.size(); ++i) extra[i].first += start;
    }
}

// ---- images of glyphs

bool FontFace::Load(uint32_t glyph, int pixelSize, bool bold) {
    FT_Set_Pixel_Sizes(face_, 0, FT_UInt(std::clamp(pixelSize, 1, 512)));
    if (FT_Load_Glyph(face_, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) ||
        face_->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return false;
    // Emboldened only horizontally: otherwise the gap below the dot of a small "i" would close.
    if (bold) FT_Outline_EmboldenXY(&face_->glyph->outline, FT_Pos(pixelSize) * 64 / 24, 0);
    return true;
}

GlyphBitmap FontFace::TakeBitmap() const {
    const FT_Bitmap& bitmap = face_->glyph->bitmap;
    GlyphBitmap result{face_->glyph->bitmap_left, face_->glyph->bitmap_top, int(bitmap.width), int(bitmap.rows), {}};
    result.pixels.resize(size_t(result.width) * size_t(result.height));
    for (int y = 0; y < result.height; ++y)
        std::copy_n(bitmap.buffer + ptrdiff_t(result.height - 1 - y) * bitmap.pitch, result.width,
                    result.pixels.begin() + ptrdiff_t(y) * result.width);
    return result;
}

GlyphBitmap FontFace::Draw(uint32_t glyph, int pixelSize, bool bold) {
    if (!Load(glyph, pixelSize, bold) || FT_Render_Glyph(face_->glyph, FT_RENDER_MODE_NORMAL)) return {};
    return TakeBitmap();
}

// FreeType can compute distance fields, too, but takes thirty times as long for the same result.
GlyphBitmap FontFace::DrawDistances(uint32_t glyph, int pixelSize, bool bold) {
    const GlyphBitmap letter = Draw(glyph, pixelSize, bold);
    return letter.width == 0 ? GlyphBitmap() : DistancesToEdge(letter);
}

}  // namespace engine
