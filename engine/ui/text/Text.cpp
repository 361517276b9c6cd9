#include "engine/ui/text/Text.h"

#include "engine/math/Corners.h"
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
    measuredIn_ = nullptr;
    PlacesChanged();
}

Material& Text::usualLook() {
    return ownMaterial() ? *ownMaterial() : InterfaceShaders::textMaterial();
}

void Text::OnEnable() {
    Graphic::OnEnable();
    StartUsingFonts();
}
void Text::OnDisable() {
    StopUsingFonts();
    Graphic::OnDisable();
}

void Text::FontTextureRebuilt(Font& font) {
    if (&font == font_.held() && !font.alive()) return TextChanged();
    if (&font != &this->font()) return;
    SetVerticesDirty();
    SetMaterialDirty();
}

// ---- measuring

// Returns the style of characters outside of all tags, without the text's own colour. That is applied later, so that it
// can change without measuring the text again.
TextStyle Text::Style() const {
    return {.size = float(fontSize_), .bold = (int(fontStyle_) & 1) != 0, .italic = (int(fontStyle_) & 2) != 0};
}

void Text::Read(std::string_view text, TextLayout& layout) {
    layout.Clear();
    (richText_ ? ReadRichText : ReadPlainText)(text, Style(), layout);
    layout.Measure(font());
}

const TextLayout& Text::Measured() {
    if (measuredIn_.get() == &font()) return layout_;
    measuredIn_ = &font();
    Read(text_, layout_);
    return layout_;
}

void Text::BreakFor(const Vec2& size, TextLayout& layout) const {
    const Canvas* on = canvas();
    pixels_ = on ? on->scaleFactor() : 1;
    TextLayout::Room room{.width = size.x,
                          .wrap = horizontalOverflow_ == HorizontalWrapMode::Wrap,
                          .lineSpacing = lineSpacing_,
                          .alignment = AlignmentOn(alignment_, 0),
                          .snap = pixels_};
    if (bestFit_ && fontSize_ > 0) {
        int low = minSize_, high = maxSize_;  // `low` is used even if it doesn't fit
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

// ---- vertices

void Text::OnPopulateMesh(VertexHelper& mesh) {
    Fill(rectTransform().rect(), layout(), mesh);
}

int Text::Generate(const std::string& text, const Vec2& size, VertexHelper& mesh, TextLayout& layout) {
    Read(text, layout);
    BreakFor(size, layout);
    Fill({0, -size.y, size.x, size.y}, layout, mesh);
    return int(CountVisible(layout, size.y));
}

namespace {

// Rounds to a whole number, quickly. Only for numbers that occur on a screen.
float Whole(float value) {
    constexpr float lifted = 12582912;  // so large that adding it rounds the fraction away
    return (value + lifted) - lifted;
}

// Writes the vertices of glyphs, clockwise from the upper left corner.
struct Pen {
    VertexHelper::Quads out;
    Font& font;
    const float pixels, unit = 1 / pixels;  // pixels per unit, units per pixel
    int count = 0;

    // The following is the same for all glyphs of one style in a line.
    float left = 0, foot = 0;  // start and baseline of the line
    int size = 0;              // font size in pixels
    int pictureSize = 0;       // font size for which the glyphs' images are made; they are scaled to `size`
    float pictureUnit = 0;     // size of an image's pixel in units
    float lean = 0;            // slant of italics: shift to the right for each unit above the baseline
    Color32 color{};
    Font::Kind kind = Font::Plain;

    // Writes an image at a position, scaled.
    void Put(const std::array<Vec3, 4>& corners, const std::array<Vec2, 4>& uvs, const Vec2& at, float scale) {
        const size_t first = size_t(count++) * 4;
        Vec3* const to = out.positions + first;
        (Corners::From(corners.data()) * Corners::All({scale, scale, 0}) + Corners::All({at.x, at.y, 0})).To(to);
        for (size_t i = 0; lean != 0 && i < 4; ++i) to[i].x += lean * (to[i].y - foot);
        std::copy_n(uvs.data(), 4, out.uvs + first);
        std::fill_n(out.colors + first, 4, color);
    }
    // Writes a glyph. `x` is relative to the start of the line.
    void Write(const ShapedLetter& letter, float x) {
        static constexpr GlyphPicture nothing;
        const Vec2 at{left + Whole(x * pixels + letter.x * float(size)) * unit, foot + letter.y * float(size) * unit};
        const GlyphPicture& picture =
            letter.glyph != ShapedLetter::none && size > 0 ? font.Picture(letter, pictureSize, kind) : nothing;
        Put(picture.corners, picture.uvs, at, pictureUnit);
    }
};

}  // namespace

size_t Text::CountLines(const TextLayout& layout, float height) const {
    const float most = height + 0.5f / pixels_ + 0.01f;  // tolerance, as lines are moved to whole pixels
    if (verticalOverflow_ == VerticalWrapMode::Truncate)
        for (size_t i = 1; i < layout.lines.size(); ++i)
            if (layout.lines[i].descent - layout.lines[i].baseline > most) return i;
    return layout.lines.size();
}
size_t Text::CountVisible(const TextLayout& layout, float height) const {
    const size_t lines = CountLines(layout, height);
    return lines < layout.lines.size() ? layout.lines[lines].first : layout.characters.size();
}

void Text::Fill(const Rect& area, const TextLayout& layout, VertexHelper& mesh) {
    const size_t end = CountVisible(layout, area.height);
    float height = layout.height();
    if (const size_t lines = CountLines(layout, area.height); lines < layout.lines.size())  // the rest isn't drawn
        height = layout.lines[lines - 1].descent - layout.lines[lines - 1].baseline;
    const float top = area.yMax() - (area.height - height) * AlignmentOn(alignment_, 1);
    const Color32 own = color().bytes();
    Pen pen{mesh.ResizeQuads(int(end + layout.extras().size())), font(), pixels_};
    auto take = [&](const TextLine& line, const TextStyle& style) {
        pen.left = area.x;
        pen.foot = top + line.baseline;
        pen.size = int(std::round(style.size * scale_ * pen.pixels));
        pen.pictureSize = Font::PictureSize(pen.size);
        pen.pictureUnit = pen.size > 0 ? pen.unit * float(pen.size) / float(pen.pictureSize) : 0;
        pen.lean = style.italic ? 0.2f : 0;
        pen.color = style.ColorIn(own);
        pen.kind = style.bold ? Font::Bold : Font::Plain;
    };
    for (const TextLine& line : layout.lines) {
        uint32_t style = 0x10000;
        for (size_t i = line.first; i < std::min<size_t>(line.end, end); ++i) {
            const TextCharacter& character = layout.characters[i];
            if (!character.isDrawn()) continue;
            if (character.style != style) take(line, layout.styles[style = character.style]);
            if (character.kind == TextCharacter::Letter) {
                pen.Write(layout.letters[i], line.x + character.x);
            } else {
                static constexpr std::array<Vec3, 4> square{Vec3{0, 1, 0}, {1, 1, 0}, {1, 0, 0}, {0, 0, 0}};
                const float x = Whole((line.x + character.x) * pen.pixels) * pen.unit;
                pen.Put(square, {}, {area.x + x, pen.foot - line.descent}, character.width * scale_);
            }
        }
    }
    // Additional glyphs come last, so that the other quads have the order of the characters.
    for (const auto& [at, letter] : layout.extras()) {
        const TextCharacter& character = layout.characters[at];
        if (at >= end || !character.isDrawn()) continue;
        const TextLine& line = layout.lines[character.line];
        take(line, layout.styles[character.style]);
        pen.Write(letter, line.x + character.x);
    }
    mesh.ResizeQuads(pen.count);
}

}  // namespace engine
