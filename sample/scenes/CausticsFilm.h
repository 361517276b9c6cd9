// Animated light below water (caustics) in a single texture: 48 seamless frames of 64 x 64 pixels. The red, green and
// blue channels hold 16 frames each, four in a row, starting at the lower left.
#pragma once

#include "engine/render/Image.h"

namespace sample {

engine::Image CausticsFilm();

}  // namespace sample
