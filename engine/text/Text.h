// Functions for texts. Their rules for letters don't depend on the device's language.
#pragma once

#include "engine/Common.h"

namespace engine {

std::string ToLower(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
// Compares texts for lists that people read: symbols come before digits, then letters; case only matters between equal
// letters ("a", "A", "b"). Returns a negative number, 0 or a positive one. Where nobody reads the list, use <, which
// orders by code.
int CompareForReaders(std::string_view a, std::string_view b);

std::string_view Trim(std::string_view text);
int HexDigit(char c);  // returns its value, or -1
// Splits the text at each separator. Returns at least one piece; pieces may be empty.
std::vector<std::string> Split(std::string_view text, char separator);
std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with);

// Reads the whole text as a number; white space around it is allowed. Returns std::nullopt if it isn't a number or
// doesn't fit.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text);
extern template std::optional<int> ParseNumber(std::string_view);
extern template std::optional<uint32_t> ParseNumber(std::string_view);
extern template std::optional<int64_t> ParseNumber(std::string_view);
extern template std::optional<uint64_t> ParseNumber(std::string_view);
extern template std::optional<float> ParseNumber(std::string_view);
extern template std::optional<double> ParseNumber(std::string_view);
// Reads "true" or "false" in any case.
std::optional<bool> ParseBool(std::string_view text);

// Escapes a text for a web address: "a b/ü" becomes "a%20b%2F%C3%BC". Letters, digits, "-_.~" and the characters in
// `keep` stay as they are.
std::string EscapeUrl(std::string_view text, std::string_view keep = {});
// Reverses EscapeUrl. A "%" without two hex digits stays as it is. Forms encode a blank as "+", paths don't.
std::string UnescapeUrl(std::string_view text, bool plusIsBlank = true);

}  // namespace engine
