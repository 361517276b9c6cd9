#pragma once

namespace engine {

// Registers the components of this module. Called by Physics::Install, and by tools, which have no world.
void RegisterPhysicsTypes();

}  // namespace engine
