// What the start scene holds of pools and of the release of memory.
#pragma once

namespace client {

// The game's spawn pools, the pools of entities and effect objects, and those who let go of what isn't needed. They
// survive scene loads.
void CreateGamePools();

}  // namespace client
