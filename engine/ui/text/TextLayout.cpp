#include "engine/ui/text/TextLayout.h"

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

void TextLayout::Measure(Font& font, std::span<const Strong<Font>> others) {
    ascender_ = font.ascender();
    descender_ = font.descender();
    const size_t count = characters.size();
    letters.resize(count);
    extras_.clear();
    auto ends = [&](size_t i) {
        return characters[i].kind == TextCharacter::LineEnd || characters[i].kind == TextCharacter::Box;
    };
    auto fontOf = [&](size_t i) -> Font& {
        const int32_t number = others.empty() ? -1 : styles[characters[i].style].font;
        return number >= 0 && others[size_t(number)] ? *others[size_t(number)] : font;
    };
    for (size_t start = 0, end; start < count; start = std::max(end, start + 1)) {
        end = count;
        if (hasBoxes_ || hasLineEnds_ || !others.empty())
            for (end = start; end < count && !ends(end) && &fontOf(end) == &fontOf(start); ++end) {
            }
        if (end == start) continue;
        const size_t known = extras_.size();
        fontOf(start).Shape(std::u32string_view(codes_.data() + start, end - start), letters.data() + start, extras_);
        for (size_t i = known; i < extras_.size(); ++i) extras_[i].first += start;
    }
    inOneRow_ = true;
    if (styles.size() == 1 && !styles[0].bold && styles[0].indent == 0 && !hasBoxes_ && !hasLineEnds_ && !hasTabs_)
        return PlaceSimply();
    hasRightToLeft_ = false;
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
            hasRightToLeft_ |= letters[i].rightToLeft;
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
    bool rightToLeft = false;
    for (size_t i = 0; i < characters.size(); ++i) {
        TextCharacter& character = characters[i];
        character.width = letters[i].advance * size;
        character.x = x;
        character.line = 0;
        x += character.width;
        rightToLeft |= letters[i].rightToLeft;
    }
    naturalWidth_ = x;
    hasRightToLeft_ = rightToLeft;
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

// Returns the index of the first digit of the number whose last digit is at `last`. Returns `last` if there is no
// digit.
static size_t BeginOfNumber(const std::vector<TextCharacter>& characters, size_t first, size_t last) {
    const auto isDigit = [&](size_t i) {  // also the digits of Arabic, and of Persian and Urdu
        const char32_t code = characters[i].code;
        return (code >= '0' && code <= '9') || (code >= U'٠' && code <= U'٩') || (code >= U'۰' && code <= U'۹');
    };
    const auto divides = [&](size_t i) {
        const char32_t code = characters[i].code;
        return code == '.' || code == ',' || code == ':' || code == '/' || code == U'٫' || code == U'٬';
    };
    while (isDigit(last) && last > first)
        if (isDigit(last - 1))
            --last;
        else if (last - 1 > first && divides(last - 1) && isDigit(last - 2))
            last -= 2;
        else
            break;
    return last;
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
    if (!hasRightToLeft_) return;
    // Spaces at the end of a line aren't reordered and stay at its right end if the line was wrapped there, or if it
    // begins with a word that runs from left to right.
    uint32_t last = line.end;
    for (float more = x - line.width; last > line.first && !characters[last - 1].isDrawn(); --last) {
        if (letters[line.first].rightToLeft && more < 0.001f) break;
        more -= characters[last - 1].width * room.scale;
    }
    // Characters that run from right to left are placed in reverse order, but numbers keep their order.
    for (uint32_t start = line.first, end; start < last; start = end) {
        for (end = start; end < last && letters[end].rightToLeft; ++end) {
        }
        float at = characters[start].x;
        for (size_t behind = end, i; behind > start; behind = i) {
            i = BeginOfNumber(characters, start, behind - 1);
            for (size_t each = i; each < behind; ++each) {
                characters[each].x = at;
                at += characters[each].width * room.scale;
            }
        }
        end = std::max(end, start + 1);
    }
}

// Breaks a text that fits into one line, faster than the general way: the characters stay where they were measured.
// Returns false for other texts.
bool TextLayout::BreakSimply(const Room& room) {
    if (!inOneRow_ || hasLineEnds_ || hasBoxes_ || hasRightToLeft_ || styles.size() != 1 || styles[0].indent != 0 ||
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
