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
    // a no-break space at the end of a line is invisible, so it may extend beyond the edge
    if (characters[end].code == 0xA0) return end + 1;
    if (!inWord(end)) return end;
    size_t start = end;
    while (start > first && inWord(start - 1)) --start;
    return start > first + 1 && characters[start - 1].code == 0xA0 ? start : end;
}

// Returns the index after the line's last character. A line break belongs to the line that it ends.
size_t TextLayout::FindLineEnd(size_t first, const Room& room, float& width) const {
    const float indent = first < characters.size() ? styles[characters[first].style].indent * room.scale : 0;
    const float most = room.width - indent + 0.001f;
    float here = 0, fitting = 0;
    size_t lastPlace = 0;
    for (size_t i = first; i < characters.size(); ++i) {
        const TextCharacter& character = characters[i];
        if (character.kind == TextCharacter::LineEnd) {
            width = here;
            const bool both = character.code == '\r' && i + 1 < characters.size() && characters[i + 1].code == '\n';
            return i + (both ? 2 : 1);
        }
        const float next = here + character.width * room.scale;
        const bool blank = character.kind == TextCharacter::Blank;
        const bool held = styles[character.style].noBreak;
        if (i > first && !blank) {
            const TextCharacter& before = characters[i - 1];
            // Most characters stay together. Finding that out here saves time.
            const bool mayDivide = before.code == '-' || std::max(before.code, character.code) >= 0x2000;
            if (mayDivide && !(held && styles[before.style].noBreak) &&
                (MayDivideBefore(i, first, characters) ||
                 (before.kind != TextCharacter::Blank && MayBreakBetween(before.code, character.code)))) {
                fitting = here;
                lastPlace = i;
            }
        }
        if (room.wrap && next > most && i > first && !blank) {
            if (lastPlace) {
                width = fitting;
                return lastPlace;
            }
            if (!held) {
                const size_t end = RatherBeforeWord(characters, first, i);
                const size_t seen = characters[end - 1].code == 0xA0 ? end - 1 : end;
                for (size_t k = seen; k < i; ++k) here -= characters[k].width * room.scale;
                width = here;
                return end;
            }
        }
        if (blank && !held) {
            fitting = here;
            lastPlace = i + 1;
        }
        here = next;
    }
    width = here;
    return characters.size();
}

}  // namespace engine
