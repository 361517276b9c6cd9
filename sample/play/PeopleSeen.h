// Finds the pixels that show people and beasts. There are none if their models, meshes or shaders are missing.
//
//     if (PixelsOfPeople() == 0) LogError("nobody is to be seen");
#pragma once

#include <vector>

namespace sample {

// Return which pixels of the main camera's picture show people, beasts or drops, row by row from the bottom up, and how
// many do. They draw it with and without them, but without the interface. Call them between two frames.
std::vector<bool> PeopleInPicture();
size_t PixelsOfPeople();

}  // namespace sample
