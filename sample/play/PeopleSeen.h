// Counts the pixels that show people and beasts. There are none if their models, meshes or shaders are missing.
//
//     if (PixelsOfPeople() == 0) LogError("nobody is to be seen");
#pragma once

#include <cstddef>

namespace sample {

// Returns how many pixels of the current frame show people or beasts, by rendering it with and without them. Call it
// between two frames.
size_t PixelsOfPeople();

}  // namespace sample
