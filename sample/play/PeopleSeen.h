// How much of the picture shows people and beasts: none when they, their meshes or their shaders are missing.
//
//     if (PixelsOfPeople() == 0) LogError("nobody is to be seen");
#pragma once

#include <cstddef>

namespace sample {

// Paints the present moment with them and without. Between two frames.
size_t PixelsOfPeople();

}  // namespace sample
