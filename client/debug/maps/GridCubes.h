// Draws the tile grid as small cubes in the world, for map builders.
//
//     DrawCubes(WalkableCells(grid), material, layer);        // shows for one frame
#pragma once

#include "client/scene/ground/GridMap.h"
#include "engine/render/Material.h"

namespace client {

// Returns the centres of all walkable cells. Where the ground is unknown, the height of the previous cell is used.
std::vector<Vec3> WalkableCells(const GridMap& grid);
// Return the corners and the border of the grid, high above it, so that they can be seen from anywhere.
std::vector<Vec3> GridCorners(const GridMap& grid);
std::vector<Vec3> GridBorders(const GridMap& grid);

void DrawCubes(const std::vector<Vec3>& places, Material& material, int layer = 0);

}  // namespace client
