#pragma once

namespace client {

// Registers the components of terrain, water and weather. Called once at start-up.
void RegisterTerrainTypes();

}  // namespace client
