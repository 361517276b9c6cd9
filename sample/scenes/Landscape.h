// Scenes that show the game's own rendering need its components and its shaders by name.
#pragma once

namespace sample {

void Landscape();  // after Eye, which reads the shaders

}  // namespace sample
