// The tile grid as small cubes in the world, for those who build maps.
//
//     DrawCubes(WalkableCells(grid), material, layer);        // shows for one frame
#pragma once

#include "client/scene/ground/GridMap.h"
#include "engine/render/Material.h"

namespace client {

// The middle of each cell that one can walk on. Where the ground is unknown, at the height of the cell before it.
std::vector<Vec3> WalkableCells(const GridMap& grid);
// High above the grid, so that they are seen from anywhere.
std::vector<Vec3> GridCorners(const GridMap& grid);
std::vector<Vec3> GridBorders(const GridMap& grid);

void DrawCubes(const std::vector<Vec3>& places, Material& material, int layer = 0);

}  // namespace client
