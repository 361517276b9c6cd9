// Finds the camera through which players see the map. A cut-scene draws its own one over the map's, or instead of it.
#pragma once

#include "engine/render/Camera.h"

namespace client {

// Returns null while no camera shows the map, for example behind a window that covers the screen.
engine::Camera* ShownCamera();

}  // namespace client
