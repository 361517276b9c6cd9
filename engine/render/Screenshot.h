// The next finished picture as a PNG file, written beside the game. A bare name lands in the folder of persistent data.
#pragma once

#include "engine/Common.h"

namespace engine {

void CaptureScreenshot(const std::string& file);

}  // namespace engine
