// Numbers as text.
//
//     PlainText(0.1f)             "0.1": the shortest text that reads back as the same number; whole ones as "3"
//     FormatNumber(2.675, "F2")   "2.68": rounds what PlainText shows, halves away from zero
//     FormatNumber(7, "000")      "007"
//
// Forms: F fixed, N with "," between thousands, P percent, D whole, X hexadecimal, G plain, each with its number of
// digits; else a picture of "0" (always a digit), "#" (a digit if there is one), ".", ",", "%" and other text.
#pragma once

#include "engine/Common.h"

namespace engine {

std::string PlainText(double value);
std::string PlainText(float value);

// Throw FormatError if the form is invalid.
std::string FormatNumber(double value, std::string_view form);
std::string FormatNumber(float value, std::string_view form);
std::string FormatNumber(int64_t value, std::string_view form);
std::string FormatNumber(uint64_t value, std::string_view form);
inline std::string FormatNumber(int value, std::string_view form) {
    return FormatNumber(int64_t{value}, form);
}

}  // namespace engine
