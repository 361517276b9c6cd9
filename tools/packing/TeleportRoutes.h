// The ways from scene to scene, and from one part of a scene to another, worked out from the table of teleports.
#pragma once

#include "client/scene/paths/TeleportModel.h"
#include "client/tables/EntityTables.h"

namespace packing {

// The fewest teleports count; of equal ways the one whose teleports stand first in the table. A way between scenes
// names only those that lead into another scene, since the client puts the ways inside each scene between them.
client::TeleportModel::Routes FindRoutes(const std::vector<client::teleportconfig>& teleports);

}  // namespace packing
