// Computes the routes between scenes, and between the separate areas of a scene, from the table of teleports.
#pragma once

#include "client/scene/paths/TeleportModel.h"
#include "client/tables/EntityTables.h"

namespace packing {

// Returns a route from each scene to every other scene that can be reached, and between the separate areas of each
// scene. Areas from which another route leads to a scene, or none, have a route of their own, and so have areas of the
// destination that are reached in another way. Each is the route with the fewest teleports; if several are equally short,
// the one whose teleports come first in the table. A route between scenes contains only the teleports that lead to another
// scene, since the client adds the routes inside each scene.
client::TeleportModel::Routes FindRoutes(const std::vector<client::teleportconfig>& teleports);

}  // namespace packing
