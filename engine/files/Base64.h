// Bytes as letters.
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

std::string ToBase64(ByteView bytes);
// Throws FormatError.
Bytes FromBase64(std::string_view text);

}  // namespace engine
