// Finds the ends of lines: at a space, after a hyphen or next to an ideograph, but never before a comma.
#include "engine/text/Unicode.h"
#include "engine/ui/text/TextLayout.h"

namespace engine {

// Returns whether a line may end between two characters without a space: next to an ideograph, but neither before
// closing nor after opening punctuation.
static bool MayBreakBetween(char32_t before, char32_t after) {
    static constexpr std::u32string_view closing = U",.!?:;)]}%，。、！？：；）」』】》〉〕”’…—～·ー",
                                         opening = U"([{（「『【《〈〔“‘";
    constexpr char32_t image = 0xFFFC;  // stands for an image in the text
    const auto isAlone = [](char32_t c) { return IsIdeograph(c) || c == image; };
    return (isAlone(before) || isAlone(after)) && closing.find(after) == closing.npos &&
           opening.find(before) == opening.npos;
}

// Returns whether the line that begins at `first` may end before the character `i`, because there is a hyphen between two
// letters, or a zero-width space. Translators mark words with it in languages that are written without spaces, such as Thai.
static bool MayDivideBefore(size_t i, size_t first, const std::vector<TextCharacter>& characters) {
    constexpr char32_t hyphen = 0x2010, zeroWidthSpace = 0x200B;
    const auto isLetter = [&](size_t at) {
        const char32_t c = characters[at].code;
        const bool isPunctuation = c >= 0x2000 && c <= 0x206F;  // such as closing quotes
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= 0xC0 && !isPunctuation);
    };
    const char32_t before = characters[i - 1].code;
    const bool isHyphen = before == '-' || before == hyphen;
    return before == zeroWidthSpace || (isHyphen && i > first + 1 && isLetter(i - 2) && isLetter(i));
}

// Returns where to end a line that has no regular place for a break. It can end anywhere, but preferably at a no-break
// space and not inside the word after it.
template <class Characters>
static size_t RatherBeforeWord(const Characters& characters, size_t first, size_t end) {
    auto inWord = [&](size_t i) {
        const TextCharacter& character = characters[i];
        return character.kind == TextCharacter::Letter && character.code != 0xA0 &&
               !MayBreakBetween(character.code, 'a');
    };
    if (!inWord(end)) return end;
    size_t start = end;
    while (start > first && inWord(start - 1)) --start;
    return start > first + 1 && characters[start - 1].code == 0xA0 ? start : end;
}

// Returns the index after the line's last character. A line break belongs to the line that it ends. Spaces at the end of
// a line may extend beyond the edge.
size_t TextLayout::FindLineEnd(size_t first, const Room& room, float& width) const {
    const float indent = first < characters.size() ? styles[characters[first].style].indent * room.scale : 0;
    const float most = room.width - indent + 0.001f;
    float here = 0, seen = 0, fitting = 0;
    size_t last = first, lastPlace = 0;  // `last`: the last character that isn't a space; `seen`: the width up to there
    for (size_t i = first; i < characters.size(); ++i) {
        const TextCharacter& character = characters[i];
        if (character.kind == TextCharacter::LineEnd) {
            width = here;
            const bool both = character.code == '\r' && i + 1 < characters.size() && characters[i + 1].code == '\n';
            return i + (both ? 2 : 1);
        }
        here += character.width * room.scale;
        const bool held = styles[character.style].noBreak;
        if (character.kind == TextCharacter::Blank || character.code == 0xA0) {
            // A no-break space after a normal one stays on the same line, so that the next line doesn't begin with it.
            if (character.kind == TextCharacter::Blank ? !held : i > first && lastPlace == i) {
                fitting = seen;
                lastPlace = i + 1;
            }
            continue;
        }
        if (i > first) {
            const TextCharacter& before = characters[last];  // no-break spaces don't hold Chinese together
            // Most characters stay together. Finding that out here saves time.
            const bool mayDivide = before.code == '-' || std::max(before.code, character.code) >= 0x2000;
            if (mayDivide && !(held && styles[characters[i - 1].style].noBreak) &&
                (MayDivideBefore(i, first, characters) || MayBreakBetween(before.code, character.code))) {
                fitting = seen;
                lastPlace = i;
            }
        }
        if (room.wrap && here > most && i > first) {
            if (lastPlace) {
                width = fitting;
                return lastPlace;
            }
            if (!held) {
                const size_t end = RatherBeforeWord(characters, first, i);
                while (last > first && (last >= end || characters[last].code == 0xA0))
                    seen -= characters[last--].width * room.scale;
                width = seen;
                return end;
            }
        }
        seen = here;
        last = i;
    }
    width = here;
    return characters.size();
}

}  // namespace engine
