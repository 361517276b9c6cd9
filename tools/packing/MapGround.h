// Where one can walk on the maps. A scene that holds colliders on the layer "NavMeshLayer" gets, made from these,
//
//     map/village.ab:Village                       kind "navmesh", laid out by an object that is added to the scene
//     config/scenegrids/village_tile.bytes         the height of each square metre (TileGrid.h)
//
// A map is taken whole, with the scenes that belong to it and the pieces that come when somebody is near (MapParts.h).
// Boxes, spheres and capsules are solid: nobody walks inside, and those on other layers only stand in the way. Triggers
// and what is switched off don't count.
#pragma once

#include "tools/packing/BundleFolder.h"

namespace packing {

void AddMapGrounds(std::vector<BundleSource>& bundles);

}  // namespace packing
