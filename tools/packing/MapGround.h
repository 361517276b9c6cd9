// Creates the walkable ground of maps. For a scene with colliders on the layer "NavMeshLayer", these assets are created
// from them:
//
//     map/village.ab:Village                       kind "navmesh", with an object in the scene that uses it
//     config/scenegrids/village_tile.bytes         the height of the ground in each square metre (TileGrid.h)
//
// This includes the map's child scenes and the objects that are loaded when the player comes near (MapParts.h). Boxes,
// spheres and capsules are solid: nobody can walk inside them. Colliders on other layers are only obstacles. Triggers,
// disabled colliders and inactive objects are ignored.
#pragma once

#include "tools/packing/BundleFolder.h"

namespace packing {

void AddMapGrounds(std::vector<BundleSource>& bundles);

}  // namespace packing
