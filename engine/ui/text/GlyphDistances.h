// Computes a distance field from the image of a glyph: 128 is the edge, larger values are inside, and 0 to 255 covers
// `distanceSpread` pixels on each side. The result is larger than the image by as many pixels on each side.
#pragma once

#include "engine/ui/text/FontFace.h"

namespace engine {

constexpr int distanceSpread = 5;

GlyphBitmap DistancesToEdge(const GlyphBitmap& letter);

}  // namespace engine
