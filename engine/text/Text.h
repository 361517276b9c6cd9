// Small tools for texts, and the one set of rules for letters: it doesn't depend on the device's language.
#pragma once

#include "engine/Common.h"

namespace engine {

std::string ToLower(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
// For lists that people read: signs, digits, letters; the letter counts before its case ("a", "A", "b"). Negative, 0 or
// positive. Where no reader is concerned, plain < orders by code.
int CompareForReaders(std::string_view a, std::string_view b);

std::string_view Trim(std::string_view text);
int HexDigit(char c);  // its value; -1 for others
// Always at least one piece; pieces may be empty.
std::vector<std::string> Split(std::string_view text, char separator);
std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with);

// The whole text as a number, white space around it allowed; none when it is no number or doesn't fit.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text);
extern template std::optional<int> ParseNumber(std::string_view);
extern template std::optional<uint32_t> ParseNumber(std::string_view);
extern template std::optional<int64_t> ParseNumber(std::string_view);
extern template std::optional<uint64_t> ParseNumber(std::string_view);
extern template std::optional<float> ParseNumber(std::string_view);
extern template std::optional<double> ParseNumber(std::string_view);
// "true" or "false" in any case.
std::optional<bool> ParseBool(std::string_view text);

// For addresses: all but letters, digits, "-_.~" and the characters in `keep` becomes "%XX": "a b/ü" ->
// "a%20b%2F%C3%BC".
std::string EscapeUrl(std::string_view text, std::string_view keep = {});
// A "%" without two digits stays. Forms write a blank as "+", paths don't.
std::string UnescapeUrl(std::string_view text, bool plusIsBlank = true);

}  // namespace engine
