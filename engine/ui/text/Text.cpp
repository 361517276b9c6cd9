#include "engine/ui/text/Text.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/InterfaceShaders.h"
#include "engine/ui/text/RichText.h"

namespace engine {

void Text::SetText(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    TextChanged();
}

void Text::SetFont(Font* font) {
    if (font == font_.held()) return;
    font_ = font;
    TextChanged();
    SetMaterialDirty();
}

void Text::SetBestFit(bool fit, int minSize, int maxSize) {
    bestFit_ = fit;
    minSize_ = std::max(1, minSize);
    maxSize_ = std::max(minSize_, maxSize);
    SetVerticesDirty();
}

void Text::TextChanged() {
    measured_ = false;
    PlacesChanged();
}

Material& Text::drawnMaterial() {
    return material() ? *material() : InterfaceShaders::textMaterial();
}

void Text::OnEnable() {
    Graphic::OnEnable();
    Font::textureRebuilt.AddUnique({this, &Text::FontTextureRebuilt});
}
void Text::OnDisable() {
    Font::textureRebuilt.Remove({this, &Text::FontTextureRebuilt});
    Graphic::OnDisable();
}

void Text::FontTextureRebuilt(Font& font) {
    if (&font != &this->font()) return;
    SetVerticesDirty();
    SetMaterialDirty();
}

// ---- measuring

// White: the text's own colour comes later, so that it can change alone.
TextStyle Text::Style() const {
    return {.size = float(fontSize_), .bold = (int(fontStyle_) & 1) != 0, .italic = (int(fontStyle_) & 2) != 0};
}

void Text::Read(std::string_view text, TextLayout& layout) {
    layout.Clear();
    (richText_ ? ReadRichText : ReadPlainText)(text, Style(), layout);
    layout.Measure(font());
}

const TextLayout& Text::Measured() {
    if (!std::exchange(measured_, true)) Read(text_, layout_);
    return layout_;
}

void Text::BreakFor(const Vec2& size, TextLayout& layout) const {
    TextLayout::Room room{.width = size.x,
                          .wrap = horizontalOverflow_ == HorizontalWrapMode::Wrap,
                          .lineSpacing = lineSpacing_,
                          .alignment = AlignmentOn(alignment_, 0),
                          .snap = pixelsPerUnit()};
    if (bestFit_ && fontSize_ > 0) {
        int low = minSize_, high = maxSize_;  // low always stands
        while (low < high) {
            const int middle = (low + high + 1) / 2;
            room.scale = float(middle) / float(fontSize_);
            layout.Break(room);
            if (layout.height() <= size.y && layout.width() <= size.x)
                low = middle;
            else
                high = middle - 1;
        }
        room.scale = float(low) / float(fontSize_);
    }
    scale_ = room.scale;
    layout.Break(room);
}

const TextLayout& Text::layout() {
    Measured();
    BreakFor(rectTransform().size(), layout_);
    return layout_;
}

void Text::Measure(const std::string& text, TextLayout& layout) {
    layout.Clear();
    ReadPlainText(text, Style(), layout);
    layout.Measure(font());
    layout.Break({});
}

float Text::preferredWidth() {
    return Measured().naturalWidth();
}
float Text::preferredHeight() {
    return Measured().HeightFor({.width = rectTransform().size().x,
                                 .wrap = horizontalOverflow_ == HorizontalWrapMode::Wrap,
                                 .lineSpacing = lineSpacing_});
}
LayoutSize Text::layoutSize(int axis) {
    return {0, axis == 0 ? preferredWidth() : preferredHeight(), -1};
}

std::vector<int> Text::QuadIndices() {
    std::vector<int> indices;
    int quad = 0;
    for (const TextCharacter& character : Measured().characters) {
        indices.resize(std::max(indices.size(), size_t(character.source) + 1), -1);
        if (character.isDrawn()) indices[character.source] = quad++;
    }
    return indices;
}

// ---- corners

float Text::pixelsPerUnit() const {
    const Canvas* on = canvas();
    return on ? on->scaleFactor() : 1;
}

void Text::OnPopulateMesh(VertexHelper& mesh) {
    Fill(rectTransform().rect(), layout(), mesh);
}

void Text::Generate(const std::string& text, const Vec2& size, VertexHelper& mesh, TextLayout& layout) {
    Read(text, layout);
    BreakFor(size, layout);
    Fill({0, -size.y, size.x, size.y}, layout, mesh);
}

static Color32 Multiply(const Color32& a, const Color32& b) {
    Color32 product;
    for (size_t i = 0; i < 4; ++i) product[i] = uint8_t((a[i] * b[i] + 127) / 255);
    return product;
}

namespace {

// To the nearest whole number, as quickly as that goes. For what fits on a screen.
float Whole(float value) {
    constexpr float lifted = 12582912;  // there the fraction falls off
    return (value + lifted) - lifted;
}

// Writes quads one after the other, from the upper left clockwise.
struct QuadWriter {
    VertexHelper::Quads out;
    int count = 0;

    // `lean`: how far the text's upper parts lie to the right of the line at height `foot`.
    void Put(const Rect& place, const Rect& uv, const Color32& color, float lean, float foot) {
        const float right = place.x + place.width, above = place.y + place.height;
        const float top = lean * (above - foot), bottom = lean * (place.y - foot);
        out.positions[0] = {place.x + top, above, 0};
        out.positions[1] = {right + top, above, 0};
        out.positions[2] = {right + bottom, place.y, 0};
        out.positions[3] = {place.x + bottom, place.y, 0};
        out.uvs[0] = {uv.x, uv.y + uv.height};
        out.uvs[1] = {uv.x + uv.width, uv.y + uv.height};
        out.uvs[2] = {uv.x + uv.width, uv.y};
        out.uvs[3] = {uv.x, uv.y};
        const std::array<Color32, 4> colors{color, color, color, color};
        std::memcpy(out.colors, colors.data(), sizeof colors);
        out.positions += 4, out.uvs += 4, out.colors += 4;
        ++count;
    }
};

// How many characters belong to lines that the rectangle holds.
size_t CountFitting(const TextLayout& layout, float height) {
    for (size_t i = 1; i < layout.lines.size(); ++i)
        if (layout.lines[i].descent - layout.lines[i].baseline > height + 0.01f) return layout.lines[i].first;
    return layout.characters.size();
}

}  // namespace

void Text::Fill(const Rect& area, const TextLayout& layout, VertexHelper& mesh) {
    Font& font = this->font();
    const float pixels = pixelsPerUnit(), unit = 1 / pixels;
    const float top = area.yMax() - (area.height - layout.height()) * AlignmentOn(alignment_, 1);
    const Color32 own = color().bytes();
    const size_t end =
        verticalOverflow_ == VerticalWrapMode::Truncate ? CountFitting(layout, area.height) : layout.characters.size();
    const size_t count = end + layout.extras().size();
    QuadWriter quads{mesh.ResizeQuads(int(count))};

    uint32_t styleSeen = 0x10000;
    Color32 color = own;
    int size = 0;
    float lean = 0;
    Font::Kind kind = Font::Plain;
    // Further glyphs come last, so that each character's quad stays where one counts it.
    for (size_t i = 0; i < count; ++i) {
        const size_t at = i < end ? i : layout.extras()[i - end].first;
        const TextCharacter& character = layout.characters[at];
        if (at >= end || !character.isDrawn()) continue;
        if (character.style != styleSeen) {
            const TextStyle& style = layout.styles[styleSeen = character.style];
            color = Multiply(style.color, own);
            size = int(std::round(style.size * scale_ * pixels));
            lean = style.italic ? 0.2f : 0;
            kind = style.bold ? Font::Bold : Font::Plain;
        }
        const ShapedLetter& letter = i < end ? layout.letters[at] : layout.extras()[i - end].second;
        const TextLine& line = layout.lines[character.line];
        const float x = area.x + Whole((line.x + character.x) * pixels + letter.x * float(size)) * unit;
        const float foot = top + line.baseline, y = foot + letter.y * float(size) * unit;
        if (character.kind == TextCharacter::Box) {
            const float side = character.width * scale_;
            quads.Put({x, y - line.descent, side, side}, {}, color, lean, foot);
        } else if (const GlyphPicture* picture =
                       letter.glyph != ShapedLetter::none && size > 0 ? font.Picture(letter, size, kind) : nullptr) {
            quads.Put({x + picture->left * unit, y + (picture->top - picture->height) * unit, picture->width * unit,
                       picture->height * unit},
                      picture->uv, color, lean, foot);
        } else {
            quads.Put({x, y, 0, 0}, {}, color, 0, 0);
        }
    }
    mesh.ResizeQuads(quads.count);
}

}  // namespace engine
