// Characters on their way to places: first measured, then broken into lines. Both kinds of text share it.
//
//     TextLayout layout;
//     layout.styles = {{.size = 20}};
//     for (char32_t c : U"Hello, world") layout.Add(c, 0);
//     layout.Measure(font);                     // only when the text changes
//     layout.Break({.width = 90, .wrap = true}); // when the room changes, too
//     layout.lines[0].x + layout.characters[4].x;   // from the left; lines lead down from 0
//
// A line ends at its last blank that fits, or between ideographs where the room says so; one without such a place at
// any character. U+00A0 is no blank.
#pragma once

#include "engine/ui/VertexHelper.h"
#include "engine/ui/text/Font.h"

namespace engine {

struct TextStyle {
    float size = 14;
    Color32 color{255, 255, 255, 255};
    bool bold = false, italic = false;
    bool noBreak = false;              // no line ends here by itself
    float indent = 0;                  // of the line that begins with this character
    int32_t link = -1, gradient = -1;  // the owner's notes
    int32_t font = -1;                 // which of those that Measure gets; -1 the usual one
    bool operator==(const TextStyle&) const = default;
};

struct TextCharacter {
    enum Kind : uint8_t { Letter, Blank, LineEnd, Box };
    char32_t code = 0;
    Kind kind = Letter;
    uint16_t style = 0;
    uint32_t source = 0;  // which character of the written text it was, tags included
    float width = 0;
    float x = 0;  // from its line's beginning
    uint32_t line = 0;
    int32_t box = -1;  // the owner's note on a box
    bool isDrawn() const { return kind == Letter || kind == Box; }
};

struct TextLine {
    uint32_t first = 0, end = 0;
    float width = 0, x = 0;
    float baseline = 0, ascent = 0, descent = 0;  // the baseline from the top of the text, negative downwards
};

class TextLayout {
public:
    std::vector<TextStyle> styles;
    std::vector<TextCharacter> characters;
    std::vector<ShapedLetter> letters;  // what the font made of each
    std::vector<TextLine> lines;

    void Clear();
    uint16_t StyleIndex(const TextStyle& style);  // an equal one that is there, else a new one
    void Add(char32_t code, uint16_t style, uint32_t source = 0);
    void AddText(std::string_view text, uint16_t style);  // one after the other, as it stands
    void AddBox(float width, uint16_t style, uint32_t source = 0, int box = -1);

    void Measure(Font& font, std::span<const Strong<Font>> others = {});
    struct Room {
        float width = 0;
        bool wrap = false;
        bool betweenIdeographs = false;
        float lineSpacing = 1;
        float scale = 1;      // of all sizes
        float alignment = 0;  // 0 left, 0.5, 1 right
        float snap = 0;       // places fall on multiples of 1 / snap
    };
    void Break(const Room& room);
    // Of all lines as they are broken now.
    float width() const { return width_; }
    float height() const { return height_; }
    // Without breaking lines.
    float naturalWidth() const { return naturalWidth_; }
    float Left(const TextCharacter& character) const { return lines[character.line].x + character.x; }
    float HeightFor(const Room& room) const;  // as Break would make it

    // Further glyphs of single characters, by their place among them.
    const Font::Extra& extras() const { return extras_; }

private:
    size_t FindLineEnd(size_t first, const Room& room, float& width) const;
    template <class Take>
    void ForEachLine(const Room& room, Take take) const;
    void PlaceLetters(TextLine& line, const Room& room);

    void PlaceSimply();
    bool BreakSimply(const Room& room);

    void NoteKind(TextCharacter& character);

    std::vector<char32_t> codes_;
    Font::Extra extras_;
    float ascender_ = 1, descender_ = 0.25f, width_ = 0, height_ = 0, naturalWidth_ = 0;
    bool hasRightToLeft_ = false, hasBoxes_ = false, hasLineEnds_ = false, hasTabs_ = false;
    bool inOneRow_ = false;  // the characters stand as they were measured
};

}  // namespace engine
