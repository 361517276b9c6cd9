/*
 * Converts between UTF-8, UTF-16 and UTF-32, and measures and cuts UTF-8 text in UTF-16 units.
 * Decoding goes through Read, which checks each sequence; NextCodePoint wraps it for callers that
 * accept U+FFFD in place of broken bytes. AppendUtf8 is the counterpart that all UTF-8 output
 * passes through, and it replaces code points that can't be encoded. Nothing here keeps state: the
 * position in a text belongs to the caller.
 */
#include "engine/text/Unicode.h"

namespace engine {
namespace {

constexpr char32_t kBroken = 0xFFFD;

bool IsSurrogate(char32_t c) {
    return c >= 0xD800 && c < 0xE000;
}

void AppendUtf16(std::u16string& text, char32_t c) {
    if (c < 0x10000) {
        text += static_cast<char16_t>(c);
    } else {
        // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves subtracting 0x10000 first. U+1F600
        // becomes 0xD83D, 0xDE00.
        text += static_cast<char16_t>(0xD7C0 + (c >> 10));
        text += static_cast<char16_t>(0xDC00 + (c & 0x3FF));
    }
}

// Reads one character. Returns false for invalid bytes; `at` then moves by one byte.
bool Read(std::string_view text, size_t& at, char32_t& out) {
    // Reading past the end gives 0, which isn't a continuation byte, so a sequence that is cut off
    // fails the check below.
    auto byte = [&](size_t i) -> uint32_t { return i < text.size() ? static_cast<uint8_t>(text[i]) : 0; };
    uint32_t first = byte(at);
    if (first < 0x80) {
        out = first;
        ++at;
        return true;
    }
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    static constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
    // Keeps the lead byte's payload: 5, 4 or 3 bits for 1, 2 or 3 more bytes. For C3 A9, 3 << 6 |
    // 0x29 is 0xE9, "é".
    char32_t c = first & (0x3F >> more);
    bool good = first >= 0xC2 && first < 0xF5;
    for (int i = 1; i <= more && good; ++i) {
        good = (byte(at + i) & 0xC0) == 0x80;
        c = c << 6 | (byte(at + i) & 0x3F);
    }
    // Rejects characters written with more bytes than they need: E0 80 80 would give 0, below the
    // 0x800 that three bytes start at.
    good = good && c >= kLeast[more] && c < 0x110000 && !IsSurrogate(c);
    at += good ? more + 1 : 1;
    out = good ? c : kBroken;
    return good;
}

}  // namespace

char32_t NextCodePoint(std::string_view text, size_t& at) {
    char32_t c;
    // `c` is set even when Read fails. Callers must check `at` against the size: at the end this
    // returns 0 and still moves on.
    Read(text, at, c);
    return c;
}

void AppendUtf8(std::string& text, char32_t c) {
    if (c >= 0x110000 || IsSurrogate(c)) c = kBroken;
    if (c < 0x80) {
        text += static_cast<char>(c);
        return;
    }
    int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    static constexpr uint8_t kLead[] = {0, 0xC0, 0xE0, 0xF0};
    // U+20AC has two more bytes: 0xE0 | 2 is E2, then 82 and AC follow.
    text += static_cast<char>(kLead[more] | c >> 6 * more);
    while (more--) text += static_cast<char>(0x80 | (c >> 6 * more & 0x3F));
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string result;
    // Enough for any text, since no character takes more UTF-16 units than UTF-8 bytes.
    result.reserve(text.size());
    for (size_t at = 0; at < text.size();) AppendUtf16(result, NextCodePoint(text, at));
    return result;
}

std::string ToUtf8(std::u16string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t c = text[i];
        // Joins a high surrogate with the low one behind it. One without a partner goes on alone
        // and becomes U+FFFD in AppendUtf8.
        if (c >= 0xD800 && c < 0xDC00 && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000)
            c = ((c - 0xD7C0) << 10) + (text[++i] - 0xDC00);
        AppendUtf8(result, c);
    }
    return result;
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string result;
    for (size_t at = 0; at < text.size();) result += NextCodePoint(text, at);
    return result;
}

std::string ToUtf8(std::u32string_view text) {
    std::string result;
    for (char32_t c : text) AppendUtf8(result, c);
    return result;
}

bool IsValidUtf8(std::string_view text) {
    char32_t c;
    for (size_t at = 0; at < text.size();)
        if (!Read(text, at, c)) return false;
    return true;
}

bool IsIdeograph(char32_t c) {
    // Hangul syllables, from U+AC00 on, are outside these ranges; full-width Latin letters are
    // inside.
    return (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFF00 && c <= 0xFFEF) ||
           (c >= 0x20000 && c <= 0x3FFFF);
}

bool IsWhiteSpace(char32_t c) {
    return c == ' ' || (c >= '\t' && c <= '\r') || c == 0x85 || c == 0xA0 || c == 0x1680 ||
           (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

size_t Utf16Length(std::string_view text) {
    size_t length = 0;
    for (size_t at = 0; at < text.size();) length += NextCodePoint(text, at) < 0x10000 ? 1 : 2;
    return length;
}

std::string Utf16Substring(std::string_view text, size_t start, size_t count) {
    std::string result;
    // Keeps start + count from wrapping around, as the default count would with any start above 0.
    size_t end = count > std::string::npos - start ? std::string::npos : start + count;
    for (size_t at = 0, unit = 0; at < text.size() && unit < end;) {
        char32_t c = NextCodePoint(text, at);
        size_t next = unit + (c < 0x10000 ? 1 : 2);
        // In "a😀b" the emoji covers units 1 and 2: 2 units from 0 give "a", and 2 units from 2
        // give "b".
        if (unit >= start && next <= end) AppendUtf8(result, c);
        unit = next;
    }
    return result;
}

}  // namespace engine
