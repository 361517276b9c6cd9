/*
 * Compares, cuts, converts and escapes UTF-8 text. Whatever depends on case decodes characters
 * with NextCodePoint and folds them with Lower, so ToLower, EqualsIgnoreCase and CompareForReaders
 * agree on letters. The other functions work on bytes: they look for ASCII characters or whole
 * substrings, which needs no decoding. Parsing trims first, and reports bad input as std::nullopt
 * rather than by throwing.
 */
#include "engine/text/Text.h"

#include <wctype.h>

#include <charconv>

#include "engine/text/Unicode.h"

namespace engine {
namespace {

locale_t Letters() {
    static locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return letters;
}

char32_t Lower(char32_t c) {
    if (c < 0x80) return c >= 'A' && c <= 'Z' ? c + 32 : c;
    // If the locale couldn't be created, letters beyond ASCII keep their case.
    return Letters() ? towlower_l(static_cast<wint_t>(c), Letters()) : c;
}

// Orders symbols before digits before letters, then by code point.
uint32_t Rank(char32_t c) {
    c = Lower(c);
    bool digit = c >= '0' && c <= '9', letter = c >= 0x80 || (c >= 'a' && c <= 'z');
    // Code points need fewer than 24 bits, so the class above them decides first: "_" gives 0x5F,
    // "0" 0x1000030, and both "a" and "A" 0x2000061. Everything from 0x80 on counts as a letter.
    return (letter ? 2u << 24 : digit ? 1u << 24 : 0) | c;
}

}  // namespace

int HexDigit(char c) {
    return c >= '0' && c <= '9'   ? c - '0'
           : c >= 'a' && c <= 'f' ? c - 'a' + 10
           : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                  : -1;
}

std::string ToLower(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (size_t at = 0; at < text.size();) AppendUtf8(result, Lower(NextCodePoint(text, at)));
    return result;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    size_t i = 0, j = 0;
    // Sizes can't be compared up front, as the two cases of a letter may differ in their number of
    // bytes.
    while (i < a.size() && j < b.size())
        if (Lower(NextCodePoint(a, i)) != Lower(NextCodePoint(b, j))) return false;
    return i == a.size() && j == b.size();
}

int CompareForReaders(std::string_view a, std::string_view b) {
    int byCase = 0;
    size_t i = 0, j = 0;
    while (i < a.size() && j < b.size()) {
        char32_t x = NextCodePoint(a, i), y = NextCodePoint(b, j);
        if (uint32_t rankX = Rank(x), rankY = Rank(y); rankX != rankY) return rankX < rankY ? -1 : 1;
        // Only the first difference in case is remembered, and it counts only if nothing else
        // differs: "ab" comes after "Aa", because "b" ranks above "a".
        if (byCase == 0 && x != y) byCase = x == Lower(x) ? -1 : 1;  // lower case first
    }
    // A text that continues comes after its own beginning, whatever the case: "A" is before "ab".
    if (i < a.size()) return 1;
    return j < b.size() ? -1 : byCase;
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view kBlank = " \t\r\n\v\f";
    size_t first = text.find_first_not_of(kBlank);
    // The result points into the caller's text and is valid only as long as that is.
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(kBlank) - first + 1);
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (size_t start = 0;;) {
        size_t end = text.find(separator, start);
        // At the last piece `end` is npos, and substr cuts the oversized length down to the rest.
        // "a," gives "a" and "".
        pieces.emplace_back(text.substr(start, end - start));
        if (end == text.npos) return pieces;
        start = end + 1;
    }
}

std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    size_t start = 0;
    // An empty `what` would be found at the same place forever, so it replaces nothing. Inserted
    // text isn't searched again: "aa" to "b" turns "aaa" into "ba".
    for (size_t at; !what.empty() && (at = text.find(what, start)) != text.npos; start = at + what.size())
        result.append(text.substr(start, at - start)).append(with);
    return result.append(text.substr(start));
}

template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
    text = Trim(text);
    // from_chars takes no "+", so one is removed; "+-5" keeps its plus and is therefore rejected.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    Number value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Stopping early is an error too, as with "12px".
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}
// The template's body is visible only here, so a further number type needs a line here and its
// extern twin in the header.
template std::optional<int> ParseNumber(std::string_view);
template std::optional<uint32_t> ParseNumber(std::string_view);
template std::optional<int64_t> ParseNumber(std::string_view);
template std::optional<uint64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

std::optional<bool> ParseBool(std::string_view text) {
    text = Trim(text);
    if (EqualsIgnoreCase(text, "true")) return true;
    if (EqualsIgnoreCase(text, "false")) return false;
    return std::nullopt;
}

std::string EscapeUrl(std::string_view text, std::string_view keep) {
    std::string result;
    for (char c : text) {
        // Tests single bytes, so each byte of a character beyond ASCII is escaped separately
        // unless `keep` contains it.
        bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' ||
                     c == '_' || c == '.' || c == '~' || keep.find(c) != keep.npos;
        if (plain)
            result += c;
        else
            fmt::format_to(std::back_inserter(result), "%{:02X}", static_cast<uint8_t>(c));
    }
    return result;
}

std::string UnescapeUrl(std::string_view text, bool plusIsBlank) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        // -1 marks a missing or wrong digit; the second one is read only if the first is good.
        int high = i + 2 < text.size() ? HexDigit(text[i + 1]) : -1, low = high >= 0 ? HexDigit(text[i + 2]) : -1;
        if (text[i] == '%' && low >= 0) {
            // For "%2F", 2 << 4 | 15 is 47, a "/". Decoded bytes aren't looked at again, so "%2B"
            // yields a plus, not a blank.
            result += static_cast<char>(high << 4 | low);
            i += 2;
        } else {
            result += plusIsBlank && text[i] == '+' ? ' ' : text[i];
        }
    }
    return result;
}

}  // namespace engine
