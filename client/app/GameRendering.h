// What the picture needs for the whole game, on one object that survives scene loads: quality tiers, shader time,
// shadows.
#pragma once

namespace client {

// Once the shaders are there.
void CreateGameRendering();

}  // namespace client
