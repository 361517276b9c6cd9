// The object pools of the start scene, and the components that release memory.
#pragma once

namespace client {

// Creates the game's spawn pools, the pools of entities and effect objects, and the controllers that release unused
// assets. They survive scene changes.
void CreateGamePools();

}  // namespace client
