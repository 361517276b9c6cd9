#include "engine/ui/text/TextLayout.h"

#include <fribidi/fribidi.h>

#include <numeric>

#include "engine/text/Unicode.h"

namespace engine {

static constexpr float boldGrowth = 1 / 24.0f;  // additional width of bold characters, relative to the font size

void TextLayout::Clear() {
    styles.clear();
    characters.clear();
    codes_.clear();
    lines.clear();
    extras_.clear();
    hasBoxes_ = hasLineEnds_ = hasTabs_ = false;
}

uint16_t TextLayout::StyleIndex(const TextStyle& style) {
    // Only this many previous styles are compared, to keep texts with many tags fast. Equal styles are mostly close
    // together.
    constexpr size_t lookBack = 16;
    for (size_t i = styles.size(), end = i > lookBack ? i - lookBack : 0; i-- > end;)
        if (styles[i] == style) return uint16_t(i);
    if (styles.size() == 0xFFFF) return 0xFFFE;  // no real text has that many styles
    styles.push_back(style);
    return uint16_t(styles.size() - 1);
}

void TextLayout::NoteKind(TextCharacter& character) {
    const char32_t code = character.code;
    if (code == '\n' || code == '\r') {
        character.kind = TextCharacter::LineEnd;
        hasLineEnds_ = true;
    } else if (code == ' ' || code == '\t') {
        character.kind = TextCharacter::Blank;
        hasTabs_ |= code == '\t';
    }
}

void TextLayout::Add(char32_t code, uint16_t style, uint32_t source) {
    characters.push_back({code, TextCharacter::Letter, style, source});
    codes_.push_back(code);
    if (code <= ' ') NoteKind(characters.back());
}

void TextLayout::AddText(std::string_view text, uint16_t style) {
    const size_t first = characters.size();
    characters.resize(first + text.size());
    codes_.resize(first + text.size());
    size_t count = first;
    for (size_t at = 0; at < text.size(); ++count) {
        const char32_t code = text[at] >= 0 ? char32_t(text[at++]) : NextCodePoint(text, at);
        TextCharacter& added = characters[count];
        codes_[count] = added.code = code;
        added.style = style;
        added.source = uint32_t(count - first);
        if (code <= ' ') NoteKind(added);
    }
    characters.resize(count);
    codes_.resize(count);
}

void TextLayout::AddBox(float width, uint16_t style, uint32_t source, int box) {
    Add(0xFFFC, style, source);
    characters.back().kind = TextCharacter::Box;
    characters.back().width = width;
    characters.back().box = box;
    hasBoxes_ = true;
}

void TextLayout::FindDirections() {
    levels_.clear();
    char32_t all = 0;
    for (const char32_t code : codes_) all |= code;
    const auto isRightToLeft = [](char32_t c) {
        const bool isEastAsian = c >= 0x2E80 && c < 0xFB00;
        return !isEastAsian && FRIBIDI_IS_RTL(fribidi_get_bidi_type(c));
    };
    // Most texts are recognized without looking up the types of their characters, which saves time.
    if (all < 0x590 || std::ranges::none_of(codes_, isRightToLeft)) return;
    const size_t count = codes_.size();
    const auto* const text = reinterpret_cast<const FriBidiChar*>(codes_.data());
    std::vector<FriBidiCharType> types(count);
    std::vector<FriBidiBracketType> brackets(count);
    fribidi_get_bidi_types(text, FriBidiStrIndex(count), types.data());
    // With such characters, a player's name could turn around the rest of a line.
    for (FriBidiCharType& type : types)
        if (FRIBIDI_IS_EXPLICIT(type)) type = FRIBIDI_TYPE_BN;
    fribidi_get_bracket_types(text, FriBidiStrIndex(count), types.data(), brackets.data());
    levels_.resize(count);
    for (size_t start = 0, end; start < count; start = end + 1) {
        for (end = start; end < count && characters[end].kind != TextCharacter::LineEnd; ++end) {
        }
        FriBidiParType direction = FRIBIDI_PAR_ON;  // that of the paragraph's first word
        if (!fribidi_get_par_embedding_levels_ex(types.data() + start, brackets.data() + start,
                                                 FriBidiStrIndex(end - start), &direction, levels_.data() + start))
            throw std::bad_alloc();
    }
}

void TextLayout::Measure(Font& font, std::span<const Strong<Font>> others) {
    ascender_ = font.ascender();
    descender_ = font.descender();
    const size_t count = characters.size();
    letters.resize(count);
    extras_.clear();
    FindDirections();
    auto ends = [&](size_t i) {
        return characters[i].kind == TextCharacter::LineEnd || characters[i].kind == TextCharacter::Box;
    };
    auto fontOf = [&](size_t i) -> Font& {
        const int32_t number = others.empty() ? -1 : styles[characters[i].style].font;
        return number >= 0 && others[size_t(number)] ? *others[size_t(number)] : font;
    };
    for (size_t start = 0, end; start < count; start = std::max(end, start + 1)) {
        end = count;
        if (hasBoxes_ || hasLineEnds_ || !others.empty() || !levels_.empty())
            for (end = start; end < count && !ends(end) && &fontOf(end) == &fontOf(start) &&
                              (levels_.empty() || levels_[end] == levels_[start]);
                 ++end) {
            }
        if (end == start) continue;
        const size_t known = extras_.size();
        const bool rightToLeft = !levels_.empty() && levels_[start] % 2 == 1;
        fontOf(start).Shape({codes_.data() + start, end - start}, letters.data() + start, extras_, rightToLeft);
        for (size_t i = known; i < extras_.size(); ++i) extras_[i].first += start;
    }
    inOneRow_ = true;
    if (styles.size() == 1 && !styles[0].bold && styles[0].indent == 0 && !hasBoxes_ && !hasLineEnds_ && !hasTabs_)
        return PlaceSimply();
    naturalWidth_ = 0;
    float x = 0, indent = 0;
    for (size_t i = 0; i < count; ++i) {
        TextCharacter& character = characters[i];
        const TextStyle& style = styles[character.style];
        if (x == 0) indent = style.indent;
        if (character.kind == TextCharacter::LineEnd) {
            x = 0;
            continue;
        }
        if (character.kind != TextCharacter::Box) {
            character.width = character.code == '\t' ? style.size * 2 : letters[i].advance * style.size;
            if (style.bold && character.kind == TextCharacter::Letter && letters[i].glyph != ShapedLetter::none)
                character.width += style.size * boldGrowth;
        }
        character.x = x;
        character.line = 0;
        x += character.width;
        naturalWidth_ = std::max(naturalWidth_, indent + x);
    }
}

// Places the characters of a text in a single style, as most are, faster than the general way.
void TextLayout::PlaceSimply() {
    const float size = styles[0].size;
    float x = 0;
    for (size_t i = 0; i < characters.size(); ++i) {
        TextCharacter& character = characters[i];
        character.width = letters[i].advance * size;
        character.x = x;
        character.line = 0;
        x += character.width;
    }
    naturalWidth_ = x;
}

template <class Take>
void TextLayout::ForEachLine(const Room& room, Take take) const {
    float top = 0;
    size_t first = 0;
    uint16_t style = 0;
    bool endsOpen;  // whether a line break ended the line, so that another one follows, which may be empty
    do {
        TextLine line;
        line.first = uint32_t(first);
        first = FindLineEnd(first, room, line.width);
        line.end = uint32_t(first);
        float size = 0, box = 0;
        uint32_t seen = 0x10000;
        for (uint32_t i = line.first; i < line.end; ++i) {
            if (characters[i].kind == TextCharacter::Box) box = std::max(box, characters[i].width * room.scale);
            if (characters[i].style == seen) continue;
            style = characters[i].style;
            seen = style;
            size = std::max(size, styles[style].size * room.scale);
        }
        if (size == 0 && !styles.empty()) size = styles[style].size * room.scale;  // the line is empty
        line.descent = descender_ * size;
        line.ascent = std::max(ascender_ * size, box - line.descent);
        const float height = (line.ascent + line.descent) * room.lineSpacing;
        line.baseline = top - line.ascent - (height - line.ascent - line.descent);
        if (top == 0) line.baseline = -line.ascent;  // line spacing doesn't move the first line
        top = line.baseline - line.descent;
        take(line);
        endsOpen = line.end > line.first && characters[line.end - 1].kind == TextCharacter::LineEnd;
    } while (first < characters.size() || endsOpen);
}

void TextLayout::PlaceLetters(TextLine& line, const Room& room) {
    const float indent = line.first < line.end ? styles[characters[line.first].style].indent * room.scale : 0;
    line.x = indent + (room.width - indent - line.width) * room.alignment;
    float x = 0;
    const uint32_t number = uint32_t(lines.size());
    for (uint32_t i = line.first; i < line.end; ++i) {
        characters[i].x = x;
        characters[i].line = number;
        x += characters[i].width * room.scale;
    }
    if (levels_.empty()) return;
    // Blanks at the end of a wrapped line stay there.
    uint32_t last = line.end;
    if (last < characters.size() && characters[last - 1].kind != TextCharacter::LineEnd)
        while (last > line.first && (!characters[last - 1].isDrawn() || characters[last - 1].code == 0xA0)) --last;
    std::vector<FriBidiStrIndex> order(last - line.first);  // from left to right
    std::iota(order.begin(), order.end(), FriBidiStrIndex(line.first));
    const std::vector<FriBidiCharType> types(order.size(), FRIBIDI_TYPE_LTR);  // only matter for blanks at the end
    if (!fribidi_reorder_line(0, types.data(), FriBidiStrIndex(order.size()), 0, FRIBIDI_PAR_LTR,
                              levels_.data() + line.first, nullptr, order.data()))
        throw std::bad_alloc();
    x = 0;
    for (const FriBidiStrIndex i : order) {
        characters[size_t(i)].x = x;
        x += characters[size_t(i)].width * room.scale;
    }
}

// Breaks a text that fits into one line, faster than the general way: the characters stay where they were measured.
// Returns false for other texts.
bool TextLayout::BreakSimply(const Room& room) {
    if (!inOneRow_ || hasLineEnds_ || hasBoxes_ || !levels_.empty() || styles.size() != 1 || styles[0].indent != 0 ||
        room.scale != 1 || (room.wrap && naturalWidth_ > room.width + 0.001f))
        return false;
    const TextStyle& style = styles[0];
    TextLine& line = lines.emplace_back();
    line.end = uint32_t(characters.size());
    line.width = width_ = naturalWidth_;
    line.x = (room.width - line.width) * room.alignment;
    line.ascent = ascender_ * style.size;
    line.descent = descender_ * style.size;
    line.baseline = -line.ascent;
    height_ = line.ascent + line.descent;
    if (room.snap > 0) line.baseline = std::round(line.baseline * room.snap) / room.snap;
    return true;
}

void TextLayout::Break(const Room& room) {
    lines.clear();
    width_ = height_ = 0;
    if (styles.empty() || BreakSimply(room)) return;
    inOneRow_ = false;
    ForEachLine(room, [&](TextLine& line) {
        PlaceLetters(line, room);
        width_ = std::max(width_, line.width);
        height_ = line.descent - line.baseline;
        if (room.snap > 0) line.baseline = std::round(line.baseline * room.snap) / room.snap;
        lines.push_back(line);
    });
}

float TextLayout::HeightFor(const Room& room) const {
    float height = 0;
    if (!styles.empty()) ForEachLine(room, [&](const TextLine& line) { height = line.descent - line.baseline; });
    return height;
}

}  // namespace engine
