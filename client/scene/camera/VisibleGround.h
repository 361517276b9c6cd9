// Tells the visible ground of a map from its buildings. The layer "NavMeshLayer" isn't enough for that: its colliders are
// often invisible and lie beside the ground that players see, which may be a tile, or the whole map with its buildings.
#pragma once

#include "client/Common.h"
#include "engine/physics/Collider.h"

namespace client {

// Returns whether `object` is a map, which is wider than any building, or creatures can walk on what is visible of it
// around a building, or the hero. Roofs and treetops are above the walkable ground, so objects that only consist of a
// building don't count as ground, even with a porch.
bool IsGroundAround(const Bounds& building, const SceneObject& object);

}  // namespace client
