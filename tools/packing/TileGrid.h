// Writes the file "scenegrids/NAME_tile.bytes": a grid of square metres with the height of the ground at the corner of
// each walkable cell. The grid begins at the world's origin, so a map must be where x and z are positive. Each cell has
// the number of its area; nobody can walk from one area to another. Area 1 is the largest.
#pragma once

#include "engine/navigation/NavMeshData.h"

namespace packing {

// Returns how many cells the grid of a map will have. Throws FormatError if the client wouldn't read so many.
int64_t CountTileGridCells(const engine::NavMeshSource& ground);
// The grid has only one height for each place, that of the highest ground. `waysBelow` receives where people can also walk
// below it, such as under a bridge: one place for each 20 metres.
engine::Bytes WriteTileGrid(const engine::NavMeshSource& ground, const engine::NavMeshData& mesh,
                            std::vector<engine::Vec2>& waysBelow);

}  // namespace packing
