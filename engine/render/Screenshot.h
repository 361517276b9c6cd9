// Saves the next finished frame as a PNG file, in the background. A name without a folder is saved in the folder for
// persistent data.
#pragma once

#include "engine/Common.h"

namespace engine {

void CaptureScreenshot(const std::string& file);

}  // namespace engine
