#pragma once

namespace client {

// Makes the components of terrain, water and weather known; once, at start-up.
void RegisterTerrainTypes();

}  // namespace client
