// Texts are UTF-8 everywhere. Some rules count or cut in UTF-16 units, since scripts and stored data do; these helpers
// serve them without ever cutting a character in half. Bytes that are no UTF-8 read as U+FFFD.
//
//     for (size_t at = 0; at < text.size();) Draw(NextCodePoint(text, at));
#pragma once

#include "engine/Common.h"

namespace engine {

// The character at `at`, which moves behind it.
char32_t NextCodePoint(std::string_view text, size_t& at);
void AppendUtf8(std::string& text, char32_t character);

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);
bool IsValidUtf8(std::string_view text);

size_t Utf16Length(std::string_view text);
// `count` UTF-16 units from `start` on, as far as they exist. A pair cut by either end is left out.
std::string Utf16Substring(std::string_view text, size_t start, size_t count = std::string::npos);

}  // namespace engine
