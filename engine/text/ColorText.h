// Colours as text: "#f80", "#ff8800", "#ff8800cc", or one of the usual names ("red", "lightblue").
#pragma once

#include "engine/math/Color.h"

namespace engine {

std::optional<Color> ParseColor(std::string_view text);
// Returns text such as "#ff8800ff".
std::string ColorText(const Color& color);

}  // namespace engine
