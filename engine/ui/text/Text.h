// Plain text on a canvas, whose glyphs are drawn in exactly their size on the screen.
//
//     Text& label = object.AddComponent<Text>();
//     label.SetText("<color=#ffcc00>Level 12</color>  Wanderer");
//     label.preferredWidth();               // without wrapping; always up to date
//
// Tags: color, size, b, i and quad; see RichText.h. Each visible character has four vertices, clockwise from the upper
// left corner. Spaces, line breaks and tags have none. Characters are measured only when the text changes.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/AnyText.h"
#include "engine/ui/text/FontUser.h"

namespace engine {

enum class HorizontalWrapMode { Wrap = 0, Overflow = 1 };
BOOST_DESCRIBE_ENUM(HorizontalWrapMode, Wrap, Overflow)
enum class VerticalWrapMode { Truncate = 0, Overflow = 1 };
BOOST_DESCRIBE_ENUM(VerticalWrapMode, Truncate, Overflow)
enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldAndItalic = 3 };
BOOST_DESCRIBE_ENUM(FontStyle, Normal, Bold, Italic, BoldAndItalic)

class Text : public Graphic, public LayoutItem, public AnyText, protected FontUser {
public:
    std::string text() const override { return text_; }
    void SetText(const std::string& text) override;

    Font& font() const { return font_ ? *font_ : Font::standard(); }
    void SetFont(Font* font);
    int fontSize() const { return fontSize_; }
    void SetFontSize(int size) { SetMeasured(fontSize_, std::clamp(size, 0, 500)); }
    FontStyle fontStyle() const { return fontStyle_; }
    bool richText() const { return richText_; }
    void SetRichText(bool rich) override { SetMeasured(richText_, rich); }

    float lineSpacing() const { return lineSpacing_; }
    void SetLineSpacing(float spacing) { SetPlaced(lineSpacing_, spacing); }
    TextAnchor alignment() const override { return alignment_; }
    void SetAlignment(TextAnchor alignment) { SetPlaced(alignment_, alignment); }
    void SetHorizontalOverflow(HorizontalWrapMode mode) { SetPlaced(horizontalOverflow_, mode); }
    VerticalWrapMode verticalOverflow() const { return verticalOverflow_; }
    void SetVerticalOverflow(VerticalWrapMode mode) { SetPlaced(verticalOverflow_, mode); }
    // Uses the largest size between the two that fits the rectangle, in place of the font size.
    void SetBestFit(bool fit, int minSize = 10, int maxSize = 40);

    float preferredWidth();   // width of the text without wrapping
    float preferredHeight();  // height of the text for its present width

    // Returns the layout with its lines broken for the present rectangle.
    const TextLayout& layout() override;
    void Measure(const std::string& text, TextLayout& layout) override;
    // Lays out another text with the same settings, for a rectangle of that size. Returns the number of characters on
    // the lines that fit.
    int Generate(const std::string& text, const Vec2& size, VertexHelper& mesh, TextLayout& layout);

    Material& usualLook() override;
    Texture* mainTexture() override { return &font().texture(Font::Plain); }
    LayoutSize layoutSize(int axis) override;
    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Text, (Graphic), (text, SetText, SetFontSize), (),
                         (text_, font_, fontSize_, fontStyle_, richText_, lineSpacing_, alignment_, horizontalOverflow_,
                          verticalOverflow_, bestFit_, minSize_, maxSize_))

protected:
    void OnPopulateMesh(VertexHelper& mesh) override;
    void TextChanged() override;
    void PlacesChanged() override {
        SetVerticesDirty();
        SetLayoutDirty();
    }
    void FontTextureRebuilt(Font& font) override;
    const TextLayout& drawnLayout() const { return layout_; }  // the layout that was drawn last

private:
    TextStyle Style() const;
    void Read(std::string_view text, TextLayout& layout);
    const TextLayout& Measured();
    void BreakFor(const Vec2& size, TextLayout& layout) const;
    void Fill(const Rect& area, const TextLayout& layout, VertexHelper& mesh);
    size_t CountLines(const TextLayout& layout, float height) const;
    size_t CountVisible(const TextLayout& layout, float height) const;

    std::string text_;
    Strong<Font> font_;
    int fontSize_ = 14, minSize_ = 10, maxSize_ = 40;
    FontStyle fontStyle_ = FontStyle::Normal;
    bool richText_ = true, bestFit_ = false;
    float lineSpacing_ = 1;
    TextAnchor alignment_ = TextAnchor::UpperLeft;
    HorizontalWrapMode horizontalOverflow_ = HorizontalWrapMode::Wrap;
    VerticalWrapMode verticalOverflow_ = VerticalWrapMode::Truncate;

    TextLayout layout_;
    Ref<Font> measuredIn_;  // null: the text must be measured again
    // Results of the last line breaking: the scale found for the best fit, and the canvas's pixels per unit.
    mutable float scale_ = 1, pixels_ = 1;
};

}  // namespace engine
