// Counts the pixels that show people and beasts. There are none if their models, meshes or shaders are missing.
//
//     if (PixelsOfPeople() == 0) LogError("nobody is to be seen");
#pragma once

#include <cstddef>

namespace sample {

// Renders the current frame with and without people. Call it between two frames.
size_t PixelsOfPeople();

}  // namespace sample
