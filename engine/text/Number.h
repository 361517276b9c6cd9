// Numbers as text.
//
//     PlainText(0.1f)             "0.1": the shortest text that reads back as the same number; whole ones as "3"
//     FormatNumber(2.675, "F2")   "2.68": rounds what PlainText shows, halves away from zero
//     FormatNumber(7, "000")      "007"
//
// A form is a letter, optionally followed by the number of digits: F fixed, N with "," between thousands, P percent, D
// integer, X hexadecimal, G plain. Or it is a pattern of "0" (always a digit), "#" (a digit if there is one), ".", ",",
// "%" and other text.
#pragma once

#include "engine/Common.h"

namespace engine {

std::string PlainText(double value);
std::string PlainText(float value);

// Format a number as `form` describes (see the top of this file). Throw FormatError if the form is invalid.
std::string FormatNumber(double value, std::string_view form);
std::string FormatNumber(float value, std::string_view form);
std::string FormatNumber(int64_t value, std::string_view form);
std::string FormatNumber(uint64_t value, std::string_view form);
inline std::string FormatNumber(int value, std::string_view form) {
    return FormatNumber(int64_t{value}, form);
}

}  // namespace engine
