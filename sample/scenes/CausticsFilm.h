// Light that dances below water, as one texture: 48 pictures of 64 by 64 pixels, which repeat without seams. Sixteen
// lie in the red channel, sixteen in the green and sixteen in the blue one, four in a row from the lower left.
#pragma once

#include "engine/render/Image.h"

namespace sample {

engine::Image CausticsFilm();

}  // namespace sample
