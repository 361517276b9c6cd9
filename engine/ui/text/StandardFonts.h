// The system's fonts: for texts without a font, and for characters that the content's fonts don't contain.
#pragma once

#include "engine/ui/text/FontFace.h"

namespace engine {

// Returns the font files for texts without a font, each of which is loaded only once. Empty if none of them is installed.
const std::vector<std::shared_ptr<const Bytes>>& StandardFonts();

// Returns the best installed font with a character that StandardFonts lacks. Null if there is none; fonts that only
// consist of pictures, as those of emoji do, don't count.
std::unique_ptr<FontFace> InstalledFontWith(char32_t character);

}  // namespace engine
