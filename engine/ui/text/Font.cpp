#include "engine/ui/text/Font.h"

#include <hb.h>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/ui/text/FontUser.h"
#include "engine/ui/text/StandardFonts.h"

namespace engine {

int64_t Font::shapings = 0;

Strong<Font> Font::From(std::vector<std::shared_ptr<const Bytes>> files, std::string name) {
    if (files.empty()) throw BadArgument(fmt::format("font \"{}\" has no file", name));
    Strong<Font> font = MakeAsset<Font>();
    for (const std::shared_ptr<const Bytes>& file : files)
        font->faces_.push_back(std::make_unique<FontFace>(file, name));
    font->SetName(std::move(name));
    return font;
}

Strong<Font> Font::Load(const std::vector<std::string>& paths) {
    std::vector<std::shared_ptr<const Bytes>> files;
    for (const std::string& path : paths) files.push_back(std::make_shared<const Bytes>(ReadFile(path)));
    return From(std::move(files), paths.empty() ? "" : fs::path(paths[0]).stem().string());
}

static Strong<Font>& Standard() {
    static auto* font = new Strong<Font>;
    return *font;
}

const std::vector<std::shared_ptr<const Bytes>>& StandardFonts() {
    static const auto* files = [] {
        auto* present = new std::vector<std::shared_ptr<const Bytes>>;
        for (const char* path : {"/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf",
                                 "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
                                 "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf"})
            if (fs::exists(path)) present->push_back(std::make_shared<const Bytes>(ReadFile(path)));
        return present;
    }();
    return *files;
}

Font& Font::standard() {
    if (!Standard()) {
        if (StandardFonts().empty())
            throw FileNotFound("no standard font was set, and none of the known system fonts is installed");
        Standard() = From(StandardFonts(), "standard");
    }
    return *Standard();
}

void Font::Dispose() {
    Asset::Dispose();
    FontUser::TellAll(*this);
}

std::pair<uint8_t, bool> Font::FaceOf(char32_t character) {
    for (size_t i = 0; i < faces_.size(); ++i)
        if (faces_[i]->Find(character).glyph) return {uint8_t(i), true};
    return {0, false};
}

// Extends a part that runs from right to left, so that it closes as many brackets as it opens. It ends before `next`,
// the first letter of the following part.
static size_t EndWithBrackets(std::u32string_view text, size_t end, size_t next) {
    const auto opens = [](char32_t c) { return c == '(' || c == '[' || c == '{'; };
    const auto closes = [](char32_t c) { return c == ')' || c == ']' || c == '}'; };
    int open = 0;
    for (size_t i = 0; i < next && (i < end || open > 0); ++i) {
        if (opens(text[i])) ++open;
        if (!closes(text[i])) continue;
        --open;
        end = std::max(end, i + 1);
    }
    return end;
}

// Returns the length of the text's first part with a single writing direction, and whether that part runs from right to
// left. Spaces and punctuation run from left to right if they stand between parts of different directions, or before
// the first word of a text that has both directions, as in "[", a name, "]: hello".
static std::pair<size_t, bool> FindSide(std::u32string_view text) {
    std::optional<bool> toLeft;
    size_t first = 0, last = 0;  // index of the part's first letter, and the index after its last one
    for (size_t i = 0; i < text.size(); ++i) {
        const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), text[i]);
        if (script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN) continue;
        const bool isToLeft = HB_DIRECTION_IS_BACKWARD(hb_script_get_horizontal_direction(script));
        if (toLeft && *toLeft != isToLeft)
            return isToLeft     ? std::pair(i, false)
                   : first == 0 ? std::pair(EndWithBrackets(text, last, i), true)
                                : std::pair(first, false);
        if (!toLeft) first = i;
        toLeft = isToLeft;
        last = i + 1;
    }
    return {text.size(), toLeft.value_or(false)};
}

// Splits the text where the writing direction or the font file changes, and shapes each piece. Spaces between words may
// come from another font file, but get the direction of the words.
void Font::Shape(std::u32string_view text, ShapedLetter* letters, Extra& extra) {
    ++shapings;
    if (faces_[0]->ShapePlain(text, 0, letters)) return;
    bool toLeft = false;
    for (size_t start = 0, end, endOfSide = 0; start < text.size(); start = end) {
        if (start == endOfSide) {
            const auto [length, isToLeft] = FindSide(text.substr(start));
            endOfSide += length;
            toLeft = isToLeft;
        }
        const uint8_t face = FaceOf(text[start]).first;
        for (end = start + 1; end < endOfSide && FaceOf(text[end]).first == face; ++end) {
        }
        for (size_t i = start; i < end; ++i) letters[i] = {0, face, toLeft};
        const size_t known = extra.size();
        faces_[face]->Shape(text.substr(start, end - start), letters + start, extra);
        for (size_t i = known; i < extra.size(); ++i) extra[i].first += start;
    }
}

const GlyphPicture& Font::MakePicture(const ShapedLetter& letter, int pixelSize, Kind kind, uint64_t key) {
    GlyphAtlas& atlas = atlases_[kind >= Distances];
    const bool isBold = kind == Bold || kind == BoldDistances;
    lastSet_ = &atlas.SetFor(key);
    lastKey_ = key;
    GlyphPicture& picture = lastSet_->At(letter.glyph);
    if (picture.made) return picture;
    FontFace& face = *faces_[letter.face];
    if (atlas.Put(kind >= Distances ? face.DrawDistances(letter.glyph, distanceSize, isBold)
                                    : face.Draw(letter.glyph, pixelSize, isBold),
                  picture)) {
        LogInfo("the glyph texture of font \"{}\" was full and is now {} pixels wide", name(), texture(kind).width());
        FontUser::TellAll(*this);
    }
    return picture;
}

}  // namespace engine
