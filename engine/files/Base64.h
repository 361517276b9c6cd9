// Encodes bytes as Base64 text and decodes them.
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

std::string ToBase64(ByteView bytes);
// Throws FormatError if the text isn't Base64.
Bytes FromBase64(std::string_view text);

}  // namespace engine
