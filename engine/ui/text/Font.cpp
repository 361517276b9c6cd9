#include "engine/ui/text/Font.h"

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

// Returns whether a character is never drawn: control characters, and marks that join letters or state their direction.
// It needs no font of its own, and stays with the letters before it.
static bool IsInvisible(char32_t c) {
    return c < 0x20 || (c >= 0x200B && c < 0x2010) || (c >= 0x202A && c < 0x202F) || (c >= 0x2060 && c < 0x2070);
}

std::pair<uint8_t, bool> Font::FaceOf(char32_t character) {
    for (size_t i = 0; i < faces_.size(); ++i)
        if (faces_[i]->Find(character).glyph) return {uint8_t(i), true};
    static std::set<char32_t> missing;  // characters that no installed font contains
    if (faces_.size() == 0xFF || IsInvisible(character) || missing.contains(character)) return {0, false};
    if (std::unique_ptr<FontFace> face = InstalledFontWith(character)) {
        faces_.push_back(std::move(face));
        return {uint8_t(faces_.size() - 1), true};
    }
    missing.insert(character);
    return {0, false};
}

// Shapes each piece of the text whose characters come from the same font file.
void Font::Shape(std::u32string_view text, ShapedLetter* letters, Extra& extra, bool rightToLeft) {
    ++shapings;
    if (!rightToLeft && faces_[0]->ShapePlain(text, 0, letters)) return;
    for (size_t start = 0, end; start < text.size(); start = end) {
        const uint8_t face = FaceOf(text[start]).first;
        for (end = start + 1; end < text.size() && (IsInvisible(text[end]) || FaceOf(text[end]).first == face); ++end) {
        }
        for (size_t i = start; i < end; ++i) letters[i] = {0, face, rightToLeft};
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
