// Finds the pixels that show people and beasts. There are none if their models, meshes or shaders are missing.
//
//     if (PixelsOfPeople() == 0) LogError("nobody is to be seen");
#pragma once

#include <vector>

namespace sample {

// The first function returns for each pixel of the main camera's picture, row by row from the bottom up, whether it shows
// people, beasts or drops; the second one returns the number of these pixels. Both compare pictures that are drawn with and
// without them, and leave out the interface. Call them between two frames.
std::vector<bool> PeopleInPicture();
size_t PixelsOfPeople();

}  // namespace sample
