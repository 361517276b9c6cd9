// JSON documents.
//
//     boost::json::value settings = ParseJson(text, "userDefault.json");
//     int volume = 50;
//     ReadMember(settings.as_object(), "volume", volume);   // keeps 50 when there is none
//     std::string text = WriteJson(settings, JsonStyle::Indented);
//
// A number without fraction or exponent is an integer of 64 bits, any other a double, both ways.
#pragma once

#include <boost/json/value.hpp>

#include "engine/json/JsonReader.h"

namespace engine {

// Throws FormatError with `name`, line and column. A byte-order mark is skipped; of a repeated key the last value
// stays.
boost::json::value ParseJson(std::string_view text, std::string_view name = "JSON text");

// Infinity, which stepped curves hold, is written as 1e999: that reads as infinity everywhere. What is not a number
// becomes null.
std::string WriteJson(const boost::json::value& value, JsonStyle style = JsonStyle::Compact);
// A text in quotes, with what JSON wants escaped.
std::string QuoteJson(std::string_view text);
// Who cuts a text in the middle of an emoticon leaves half a character, as "\ud83d". For that some readers would refuse
// all of it: this puts a whole one there. Places stay as they are.
std::string WithWholeCharacters(std::string text);
// One number as JSON writes it: it always shows that it is no integer.
std::string JsonNumber(double number);
std::string JsonNumber(float number);

// Takes over the member `key` when there is one, and tells whether. T: bool, int, int64_t, uint32_t, float, double,
// std::string. null is as good as none. A member of another kind, or a number that doesn't fit, throws WrongType with the key.
template <class T>
bool ReadMember(const boost::json::object& object, std::string_view key, T& value);

}  // namespace engine
