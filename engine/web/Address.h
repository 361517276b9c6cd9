// Texts inside web addresses.
#pragma once

#include "engine/Common.h"

namespace engine {

// "a b/ü" -> "a%20b%2F%C3%BC"; letters, digits and "-._~" stay, and so do the characters in `keep`.
std::string EscapeForAddress(std::string_view text, std::string_view keep = {});
// The reverse; a "%" that no two hex digits follow stays as it is.
std::string UnescapeAddress(std::string_view text);

}  // namespace engine
