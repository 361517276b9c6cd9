// The system's fonts: for texts without a font, and for characters that the content's fonts don't contain.
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

// Returns the system's font files, each of which is loaded only once. Empty if none of the known fonts is installed.
const std::vector<std::shared_ptr<const Bytes>>& StandardFonts();

}  // namespace engine
