#include "engine/ui/text/TextMesh.h"

#include <bit>

#include "engine/core/Lists.h"
#include "engine/core/Time.h"
#include "engine/ui/InterfaceShaders.h"
#include "engine/ui/events/EventSystem.h"

namespace engine {

std::function<bool(std::span<float, 3>)> TextMesh::spriteAnimationRequest;
std::function<SpriteAtlas*(const std::string&)> TextMesh::spriteAtlasRequest;
std::function<Font*(const std::string&)> TextMesh::fontRequest;
std::function<Material*(const std::string&)> TextMesh::materialRequest;
FindGradient TextMesh::gradientRequest;

Strong<SpriteAtlas>& TextMesh::defaultSpriteAtlas() {
    static auto* atlas = new Strong<SpriteAtlas>;
    return *atlas;
}

// ---- settings

void TextMesh::SetText(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    TextChanged();
}
void TextMesh::SetSpriteAtlas(SpriteAtlas* atlas) {
    spriteAtlas_ = atlas;
    TextChanged();
}
void TextMesh::SetCornerColors(const std::optional<std::array<Color, 4>>& colors) {
    cornerColors_.reset();
    if (colors)
        cornerColors_ = {(*colors)[0].bytes(), (*colors)[1].bytes(), (*colors)[2].bytes(), (*colors)[3].bytes()};
    NoteVertices();
}
void TextMesh::TextChanged() {
    measuredIn_ = nullptr;
    PlacesChanged();
}
void TextMesh::FontTextureRebuilt(Font& font) {
    const bool isOurs = &font == font_.held() || Contains(fonts_, &font);
    if (isOurs && !font.alive()) return TextChanged();
    if (isOurs || &font == &this->font()) VerticesChanged();
}

Material& TextMesh::fontSharedMaterial() {
    return givenMaterial() ? *givenMaterial() : usualMaterial();
}
void TextMesh::SetFontSharedMaterial(Material* material) {
    ownMaterial_ = nullptr;
    sharedMaterial_ = material;
    VerticesChanged();
}
Material& TextMesh::fontMaterial() {
    if (!ownMaterial_) {
        ownMaterial_ = fontSharedMaterial().Copy();
        VerticesChanged();
    }
    return *ownMaterial_;
}
void TextMesh::SetOutline(const Color& color, float width) {
    fontMaterial().SetKeyword("OUTLINE_ON", width > 0);
    fontMaterial().SetColor("_OutlineColor", color);
    fontMaterial().SetFloat("_OutlineWidth", width);
}

// ---- measuring

void TextMesh::ParseInputText() {
    const std::string text = textPreprocessor ? textPreprocessor->PreprocessText(text_) : text_;
    const TextStyle style{.size = fontSize_};
    layout_.Clear();
    parts_ = {};
    if (richText_)
        ReadMeshText(text, style, layout_, parts_, gradientRequest);
    else
        ReadPlainText(text, style, layout_);
}

void TextMesh::Measured() {
    const auto isGone = [](const Strong<Font>& font) { return font.held() && !font; };
    if (measuredIn_.get() == &font() && std::ranges::none_of(fonts_, isGone)) return;
    measuredIn_ = &font();
    ParseInputText();
    hasAnimations_ = false;
    for (TextSprite& sprite : parts_.sprites) {
        float values[3] = {float(sprite.from), 0, 0};
        if (sprite.byNumber && spriteAnimationRequest && spriteAnimationRequest(values)) {
            sprite.from = int(values[0]);
            sprite.to = int(values[1]);
            sprite.framesPerSecond = values[2];
        } else if (sprite.byNumber) {
            sprite.to = sprite.from;
        }
        hasAnimations_ |= sprite.to != sprite.from && sprite.framesPerSecond > 0;
    }
    for (TextCharacter& character : layout_.characters)
        if (character.box >= 0)
            if (const Sprite* sprite = ShownSprite(parts_.sprites[size_t(character.box)]);
                sprite && sprite->rect().height > 0)
                character.width *= sprite->rect().width / sprite->rect().height;
    fonts_.clear();
    looks_.clear();
    for (const auto& [font, material] : parts_.fonts) {
        fonts_.emplace_back(fontRequest && !font.empty() ? fontRequest(font) : nullptr);
        looks_.emplace_back(materialRequest && !material.empty() ? materialRequest(material) : nullptr);
    }
    layout_.Measure(font(), fonts_);
}

TextLayout::Room TextMesh::Room() const {
    return {.width = area().size().x,
            .wrap = wordWrapping_,
            .lineSpacing = lineSpacing_,
            .alignment = AlignmentOn(alignment_, 0)};
}

const TextLayout& TextMesh::layout() {
    Measured();
    BreakLines();
    return layout_;
}

void TextMesh::Measure(const std::string& text, TextLayout& layout) {
    layout.Clear();
    ReadPlainText(text, {.size = fontSize_}, layout);
    layout.Measure(font());
    layout.Break({});
}

float TextMesh::preferredWidth() {
    Measured();
    return layout_.naturalWidth();
}
float TextMesh::preferredHeight() {
    Measured();
    return layout_.HeightFor(Room());
}

// ---- sprites

static SpriteAtlas* FindSheet(const std::string& name) {
    SpriteAtlas* known = TextMesh::spriteAtlasRequest ? TextMesh::spriteAtlasRequest(name) : nullptr;
    return known ? known : SpriteAtlas::Named(name);
}

Sprite* TextMesh::ShownSprite(const TextSprite& sprite) const {
    const SpriteAtlas* atlas = !sprite.sheet.empty() ? FindSheet(sprite.sheet)
                               : spriteAtlas_        ? spriteAtlas_.get()
                                                     : defaultSpriteAtlas().get();
    if (!atlas) return nullptr;
    if (!sprite.name.empty()) return atlas->GetSprite(sprite.name);
    const int count = std::abs(sprite.to - sprite.from) + 1;
    const int step =
        sprite.framesPerSecond > 0 ? int(std::fmod(Time::exactTime() * double(sprite.framesPerSecond), count)) : 0;
    return atlas->GetSprite(sprite.from + (sprite.to < sprite.from ? -step : step));
}

bool TextMesh::AdvanceSprites() {
    bool changed = shownSprites_.size() != parts_.sprites.size();
    for (size_t i = 0; !changed && i < parts_.sprites.size(); ++i)
        changed = ShownSprite(parts_.sprites[i]) != shownSprites_[i];
    return changed;
}

// ---- building the vertices

void TextMeshInfo::Resize(int characters) {
    characters = std::min(characters, maxCharacters);
    const size_t corners = size_t(characters) * 4;
    const int before = int(triangles.size()) / 6;
    vertices.resize(corners);
    normals.resize(corners);
    tangents.resize(corners, {-1, 0, 0, 1});
    colors32.resize(corners);
    uvs0.resize(corners);
    uvs2.resize(corners);
    triangles.resize(size_t(characters) * 6);
    if (characters > before) VertexHelper::WriteQuads(&triangles[size_t(before) * 6], before * 4, characters - before);
}

int TextMesh::MaterialFor(Material& material, Texture* texture) {
    for (int i = 0; i < info_.materialCount; ++i)
        if (info_.meshInfo[size_t(i)].material.held() == &material &&
            info_.meshInfo[size_t(i)].texture.held() == texture)
            return i;
    if (size_t(info_.materialCount) == info_.meshInfo.size()) info_.meshInfo.emplace_back();
    TextMeshInfo& mesh = info_.meshInfo[size_t(info_.materialCount)];
    mesh.material = &material;
    mesh.texture = texture;
    return info_.materialCount++;
}

Font& TextMesh::FontOf(const TextStyle& style) const {
    return style.font >= 0 && fonts_[size_t(style.font)] ? *fonts_[size_t(style.font)] : font();
}

Material& TextMesh::LookOf(const TextStyle& style) {
    return style.font >= 0 && looks_[size_t(style.font)] ? *looks_[size_t(style.font)] : fontSharedMaterial();
}

void TextMesh::FillCorners(TextMeshCharacter& to, const TextCharacter& from, const ShapedLetter& letter) {
    const TextStyle& style = layout_.styles[from.style];
    const TextLine& line = layout_.lines[from.line];
    const float baseline = to.ascender - line.ascent, originX = area().rect().x + line.x + from.x;
    Rect place{originX, baseline, 0, 0}, uv;
    if (from.box >= 0) {
        const Sprite* sprite = shownSprites_[size_t(from.box)] = ShownSprite(parts_.sprites[size_t(from.box)]);
        // Half the height of letters, above the baseline.
        const float middle = (font().ascender() - font().descender()) / 2 * style.size;
        place = {originX, baseline + middle - style.size / 2, from.width, style.size};
        if (sprite) uv = sprite->outerUv();
        to.materialReferenceIndex =
            MaterialFor(InterfaceShaders::imageMaterial(), sprite ? sprite->texture() : nullptr);
        if (!sprite) place.width = place.height = 0;
    } else if (letter.glyph != ShapedLetter::none) {
        const float unit = style.size / Font::distanceSize;
        Font& face = FontOf(style);
        if (style.font >= 0) to.materialReferenceIndex = MaterialFor(LookOf(style), &face.texture(Font::Distances));
        const Font::Kind kind = style.bold ? Font::BoldDistances : Font::Distances;
        const GlyphPicture& picture = face.Picture(letter, Font::distanceSize, kind);
        const Rect& drawn = picture.place;
        place = {originX + letter.x * style.size + drawn.x * unit, baseline + letter.y * style.size + drawn.y * unit,
                 drawn.width * unit, drawn.height * unit};
        uv = picture.uv;
    }
    const float slant = style.italic ? 0.2f : 0, leanTop = slant * (place.yMax() - baseline),
                leanBottom = slant * (place.y - baseline);
    to.bottomLeft.position = {place.x + leanBottom, place.y, 0};
    to.bottomLeft.uv = {uv.x, uv.y};
    to.topLeft.position = {place.x + leanTop, place.yMax(), 0};
    to.topLeft.uv = {uv.x, uv.yMax()};
    to.topRight.position = {place.xMax() + leanTop, place.yMax(), 0};
    to.topRight.uv = {uv.xMax(), uv.yMax()};
    to.bottomRight.position = {place.xMax() + leanBottom, place.y, 0};
    to.bottomRight.uv = {uv.xMax(), uv.y};

    const Color32 own = style.ColorIn(baseColor().bytes()), none{255, 255, 255, 255};
    const std::array<Color32, 4> corners = cornerColors_.value_or(std::array<Color32, 4>{none, none, none, none});
    TextMeshCorner* order[] = {&to.topLeft, &to.topRight, &to.bottomLeft, &to.bottomRight};
    for (size_t i = 0; i < 4; ++i)
        for (size_t channel = 0; channel < 4; ++channel) {
            const int color = from.box >= 0 && channel < 3 ? 255 : own[channel];  // images keep their colours
            order[i]->color[channel] = uint8_t(color * corners[i][channel] / 255);
        }
}

void TextMesh::Build() {
    Measured();
    BreakLines();
    shownSprites_.assign(parts_.sprites.size(), nullptr);
    info_.linkInfo = parts_.links;
    info_.characterCount = int(layout_.characters.size());
    info_.characterInfo.assign(layout_.characters.size(), {});
    info_.gradients.assign(parts_.gradients.size(), {});
    for (size_t i = 0; i < parts_.gradients.size(); ++i)
        static_cast<TextGradient&>(info_.gradients[i]) = parts_.gradients[i];
    for (TextMeshInfo& mesh : info_.meshInfo) {
        mesh.vertexCount = 0;
        mesh.hasNormals = false;
    }
    info_.materialCount = 0;
    MaterialFor(fontSharedMaterial(), &font().texture(Font::Distances));

    const Rect rect = area().rect();
    const bool pages = overflowMode_ == TextOverflow::Page;
    const auto fitsBelow = [&](const TextLine& line, float pageTop) {
        return line.descent - line.baseline - pageTop <= rect.height + 0.01f || line.first == 0;
    };
    float height = pages ? std::min(layout_.height(), rect.height) : layout_.height();
    if (overflowMode_ == TextOverflow::Truncate)
        for (const TextLine& line : layout_.lines)  // lines that are cut off don't move the others
            if (fitsBelow(line, 0)) height = line.descent - line.baseline;
    const float top = rect.yMax() - (rect.height - height) * AlignmentOn(alignment_, 1);
    float pageTop = 0;
    int page = 1;
    for (const TextLine& line : layout_.lines) {
        const bool fits = fitsBelow(line, pageTop);
        if (!fits && pages) {
            ++page;
            pageTop = -line.baseline - line.ascent;
        }
        for (uint32_t i = line.first; i < line.end; ++i) {
            const TextCharacter& from = layout_.characters[i];
            TextMeshCharacter& to = info_.characterInfo[i];
            to.character = from.code;
            to.lineNumber = int(from.line);
            to.gradient = layout_.styles[from.style].gradient;
            to.isVisible = from.isDrawn() && from.code != 0xA0 && (overflowMode_ != TextOverflow::Truncate || fits) &&
                           (!pages || page == pageToDisplay_);
            to.ascender = top + pageTop + line.baseline + line.ascent;
            to.descender = top + pageTop + line.baseline - line.descent;
            FillCorners(to, from, layout_.letters[i]);
        }
    }
    info_.pageCount = page;
    for (int i = 0; i < info_.characterCount; ++i)
        if (info_.characterInfo[size_t(i)].isVisible) Write(i);
    // Marks above or below a letter, such as vowels and tones. They come last, so that the vertices of all characters
    // stay where they are expected.
    for (const auto& [at, letter] : layout_.extras()) {
        if (!info_.characterInfo[at].isVisible) continue;
        const TextMeshCharacter first = info_.characterInfo[at];
        FillCorners(info_.characterInfo[at], layout_.characters[at], letter);
        Write(int(at));
        info_.characterInfo[at] = first;
    }
    FillGradients();
    OnPreModifyMesh();
}

void TextMesh::Write(int index) {
    const TextMeshCharacter& character = info_.characterInfo[size_t(index)];
    const int first = info_.meshInfo[size_t(character.materialReferenceIndex)].vertexCount;
    const FillCharacter& instead = character.isVolumetric ? fillVolumetricCharacter : fillCharacter;
    if (instead)
        instead(info_, index, first);
    else
        FillCharacterVertexBuffers(index, first);
}

void TextMesh::FillCharacterVertexBuffers(int index, int) {
    TextMeshCharacter& character = info_.characterInfo[size_t(index)];
    TextMeshInfo& mesh = info_.meshInfo[size_t(character.materialReferenceIndex)];
    const int first = mesh.vertexCount;
    if (first / 4 >= TextMeshInfo::maxCharacters) return;  // the rest of such a long text isn't drawn
    if (size_t(first) + 4 > mesh.vertices.size()) mesh.Resize(int(std::bit_ceil(unsigned(first + 4) / 4)));
    character.vertexIndex = first;
    const TextMeshCorner* corners[] = {&character.bottomLeft, &character.topLeft, &character.topRight,
                                       &character.bottomRight};
    for (size_t i = 0; i < 4; ++i) {
        const size_t at = size_t(first) + i;
        mesh.vertices[at] = corners[i]->position;
        mesh.uvs0[at] = corners[i]->uv;
        mesh.uvs2[at] = corners[i]->uv2;
        mesh.colors32[at] = corners[i]->color;
        mesh.normals[at] = {};
    }
    if (character.gradient >= 0)
        info_.gradients[size_t(character.gradient)].characters.emplace_back(character.materialReferenceIndex, first);
    mesh.vertexCount += 4;
}

// Computes the position of each vertex in its section's row of the gradient texture.
void TextMesh::FillGradients() {
    if (!supportRichTextGradientTexture()) return;
    for (const TextMeshGradientSection& section : info_.gradients) {
        Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (auto [material, first] : section.characters)
            for (int i = 0; i < 4; ++i) {
                const Vec2 at = info_.meshInfo[size_t(material)].vertices[size_t(first + i)].xy();
                low = Min(low, at);
                high = Max(high, at);
            }
        for (auto [material, first] : section.characters) {
            TextMeshInfo& mesh = info_.meshInfo[size_t(material)];
            mesh.hasNormals = true;
            for (int i = 0; i < 4; ++i) {
                const size_t at = size_t(first + i);
                const Vec2 place = mesh.vertices[at].xy();
                const bool right = i >= 2, above = i == 1 || i == 2;
                const float share = section.mode == 1   ? InverseLerp(low.x, high.x, place.x)
                                    : section.mode == 2 ? InverseLerp(low.y, high.y, place.y)
                                    : section.mode == 4 ? float(!above)
                                                        : float(right);
                mesh.normals[at] = {share, section.row, 1};
                mesh.tangents[at] = {-1, 0, share, section.row};
            }
        }
    }
}

int TextMesh::FindIntersectingLink(const Vec2& screen, const Camera* camera) const {
    const std::optional<Vec2> at = ScreenPlace::ToLocal(area(), screen, camera);
    if (!at) return -1;
    for (size_t link = 0; link < info_.linkInfo.size(); ++link)
        for (int i = 0; i < info_.linkInfo[link].length; ++i) {
            const size_t index = size_t(info_.linkInfo[link].firstCharacter + i);
            if (index >= info_.characterInfo.size()) break;
            const TextMeshCharacter& character = info_.characterInfo[index];
            const TextCharacter& placed = layout_.characters[index];
            const float x = area().rect().x + layout_.Left(placed);
            if ((character.isVisible || placed.kind == TextCharacter::Blank || placed.code == 0xA0) && at->x >= x &&
                at->x < x + placed.width && at->y >= character.descender && at->y < character.ascender)
                return int(link);
        }
    return -1;
}

}  // namespace engine
