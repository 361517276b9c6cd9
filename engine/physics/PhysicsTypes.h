#pragma once

namespace engine {

// This room's components by their names, for tools without a world. Physics::Install calls it.
void RegisterPhysicsTypes();

}  // namespace engine
