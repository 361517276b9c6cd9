// Reads and writes JSON documents.
//
//     boost::json::value settings = ParseJson(text, "userDefault.json");
//     int volume = 50;
//     ReadMember(settings.as_object(), "volume", volume);   // keeps 50 if there is no such member
//     std::string text = WriteJson(settings, JsonStyle::Indented);
//
// Numbers without fraction and exponent are read as 64-bit integers, all others as doubles. Doubles are written so that
// they are read as doubles again.
#pragma once

#include <boost/json/value.hpp>

#include "engine/json/JsonReader.h"

namespace engine {

// Throws FormatError with `name`, line and column. A byte-order mark is skipped. If a key is repeated, the last value
// counts.
boost::json::value ParseJson(std::string_view text, std::string_view name = "JSON text");

// Infinity, which stepped curves contain, is written as 1e999, which every parser reads as infinity. NaN becomes null.
std::string WriteJson(const boost::json::value& value, JsonStyle style = JsonStyle::Compact);
// Returns the text in quotes, with special characters escaped.
std::string QuoteJson(std::string_view text);
// Replaces each lone surrogate, such as "\ud83d" without its second half, by "\ufffd". Cutting a text in the middle of
// an emoji leaves one, and some parsers then reject the whole document. The text keeps its length.
std::string WithWholeCharacters(std::string text);
// Returns the number as JSON, always in a form that isn't read as an integer.
std::string JsonNumber(double number);
std::string JsonNumber(float number);

// Reads the member `key` into `value` and returns whether there is one; null counts as missing. T: bool, int, int64_t,
// uint32_t, float, double, std::string. Throws WrongType, with the key, if the member is of another type or the number
// doesn't fit.
template <class T>
bool ReadMember(const boost::json::object& object, std::string_view key, T& value);

}  // namespace engine
