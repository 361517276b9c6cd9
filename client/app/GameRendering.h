// Creates the object that holds the rendering components for the whole game: quality tiers, shader time and shadows. It
// survives scene changes.
#pragma once

namespace client {

// Creates the object. Must be called after the shaders have been loaded.
void CreateGameRendering();

}  // namespace client
