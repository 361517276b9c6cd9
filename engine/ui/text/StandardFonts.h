// The system's own letters: for texts without a font, and for what a font of the content hasn't got.
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

// Each file is in memory once. None where the system has none of those that could stand in.
const std::vector<std::shared_ptr<const Bytes>>& StandardFonts();

}  // namespace engine
