// Lays out the characters of a text: measures them, then breaks them into lines. Both kinds of text use it.
//
//     TextLayout layout;
//     layout.styles = {{.size = 20}};
//     for (char32_t c : U"Hello, world") layout.Add(c, 0);
//     layout.Measure(font);                     // only when the text changes
//     layout.Break({.width = 90, .wrap = true}); // also when the available room changes
//     layout.lines[0].x + layout.characters[4].x;   // from the left; lines go down from 0
//
// A line ends at the last space or hyphen that fits, or next to an ideograph. Without such a place, it ends at any
// character. U+00A0 (no-break space) doesn't count as a space, U+200B (zero-width space) does.
#pragma once

#include "engine/ui/VertexHelper.h"
#include "engine/ui/text/Font.h"

namespace engine {

struct TextStyle {
    float size = 14;
    std::optional<Color32> color;  // set by a tag; otherwise the text's own colour is used
    bool bold = false, italic = false;
    bool noBreak = false;  // lines aren't wrapped here
    float indent = 0;      // indent of a line that begins with this character
    // numbers that the layout only stores, for the code that creates and draws the text
    int32_t link = -1, gradient = -1;
    int32_t font = -1;  // index in the list given to Measure; -1: the default font

    // Returns the colour of characters in a text whose own colour is `text`. A tag replaces that colour, but keeps the
    // text's transparency.
    Color32 ColorIn(const Color32& text) const {
        if (!color) return text;
        const auto [red, green, blue, alpha] = *color;
        return {red, green, blue, uint8_t(alpha * text[3] / 255)};
    }
    bool operator==(const TextStyle&) const = default;
};

struct TextCharacter {
    enum Kind : uint8_t { Letter, Blank, LineEnd, Box };
    char32_t code = 0;
    Kind kind = Letter;
    uint16_t style = 0;
    uint32_t source = 0;  // index in the text as it was written, including tags
    float width = 0;
    float x = 0;  // distance from the start of the line
    uint32_t line = 0;
    int32_t box = -1;  // for a Box, which keeps room for a picture: the picture's number, given to AddBox; otherwise -1
    bool isDrawn() const { return kind == Letter || kind == Box; }
};

struct TextLine {
    uint32_t first = 0, end = 0;
    float width = 0, x = 0;
    float baseline = 0, ascent = 0, descent = 0;  // `baseline` is relative to the top of the text, and negative
};

class TextLayout {
public:
    std::vector<TextStyle> styles;
    std::vector<TextCharacter> characters;
    std::vector<ShapedLetter> letters;  // how the font draws each character; parallel to `characters`
    std::vector<TextLine> lines;

    void Clear();
    uint16_t StyleIndex(const TextStyle& style);  // returns the index of an equal style, which is added if necessary
    void Add(char32_t code, uint16_t style, uint32_t source = 0);
    void AddText(std::string_view text, uint16_t style);  // adds all characters, without parsing tags
    void AddBox(float width, uint16_t style, uint32_t source = 0, int box = -1);

    void Measure(Font& font, std::span<const Strong<Font>> others = {});
    struct Room {
        float width = 0;
        bool wrap = false;
        float lineSpacing = 1;
        float scale = 1;      // factor for all sizes
        float alignment = 0;  // 0 left, 0.5 centre, 1 right
        float snap = 0;       // baselines are rounded to multiples of 1 / snap; 0: not rounded
    };
    void Break(const Room& room);
    // The size of all lines as they are broken now.
    float width() const { return width_; }
    float height() const { return height_; }
    // The width without wrapping.
    float naturalWidth() const { return naturalWidth_; }
    float Left(const TextCharacter& character) const { return lines[character.line].x + character.x; }
    float HeightFor(const Room& room) const;  // returns the height that Break would lead to

    // The glyphs that characters have in addition to their first one, such as accents, each with the index of its
    // character.
    const Font::Extra& extras() const { return extras_; }

private:
    size_t FindLineEnd(size_t first, const Room& room, float& width) const;
    template <class Take>
    void ForEachLine(const Room& room, Take take) const;
    void PlaceLetters(TextLine& line, const Room& room);
    void FindDirections();

    void PlaceSimply();
    bool BreakSimply(const Room& room);

    void NoteKind(TextCharacter& character);

    std::vector<char32_t> codes_;
    // The writing direction of each character: odd numbers run from right to left, and higher ones are within a part of
    // the other direction. Empty if the whole text runs from left to right.
    std::vector<int8_t> levels_;
    Font::Extra extras_;
    float ascender_ = 1, descender_ = 0.25f, width_ = 0, height_ = 0, naturalWidth_ = 0;
    bool hasBoxes_ = false, hasLineEnds_ = false, hasTabs_ = false;
    bool inOneRow_ = false;  // whether the characters still have the positions from Measure
};

}  // namespace engine
