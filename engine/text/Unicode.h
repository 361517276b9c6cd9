// Texts are UTF-8 everywhere. Some rules count or cut in UTF-16 units, since scripts and stored data do; these
// functions do the same, but never cut a character in half. Invalid bytes are read as U+FFFD.
//
//     for (size_t at = 0; at < text.size();) Draw(NextCodePoint(text, at));
#pragma once

#include "engine/Common.h"

namespace engine {

// Returns the character at `at`, and moves `at` behind it.
char32_t NextCodePoint(std::string_view text, size_t& at);
void AppendUtf8(std::string& text, char32_t character);

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);
bool IsValidUtf8(std::string_view text);
// Chinese and Japanese characters, with their punctuation. Their texts have no spaces between words.
bool IsIdeograph(char32_t character);
bool IsWhiteSpace(char32_t character);  // in any script: also no-break and full-width spaces, but no zero-width ones

size_t Utf16Length(std::string_view text);
// Returns up to `count` UTF-16 units from `start` on. A surrogate pair that either end would cut is left out.
std::string Utf16Substring(std::string_view text, size_t start, size_t count = std::string::npos);

}  // namespace engine
