// From the plain picture of a letter how far each pixel lies from its edge: 128 on it, more inside; `spread` pixels
// reach from 0 to 255. The result is larger by `spread` on each side.
#pragma once

#include "engine/ui/text/FontFace.h"

namespace engine {

GlyphBitmap DistancesToEdge(const GlyphBitmap& letter, int spread);

}  // namespace engine
