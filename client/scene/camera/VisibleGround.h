// Tells the visible ground of a map from its buildings. The layer "NavMeshLayer" isn't enough for that: its colliders are
// often invisible and lie beside the ground that players see, which may be a tile, or the whole map with its buildings.
#pragma once

#include "client/Common.h"
#include "engine/physics/Collider.h"

namespace client {

// Returns whether creatures can walk on what is visible of `object` around a building, or the hero. Roofs and treetops
// are above the walkable ground, so objects that only consist of a building don't count as ground, even with a porch.
// Empty: no mesh of the object is there, for example because it is still loading.
std::optional<bool> IsGroundAround(const Bounds& building, const SceneObject& object);

}  // namespace client
