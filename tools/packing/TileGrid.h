// The file "scenegrids/NAME_tile.bytes": the ground's height at each corner of a grid of square metres, for those cells
// that one can walk on. The grid begins at the world's origin, so maps lie where x and z are positive.
//
//     int32 version 1, float32 cell side, int32 columns (along x), int32 rows (along z), int32 walkable cells, int32 n,
//     n times: int32 column, float32 height, int32 row, int32 area
//
// Areas are parts of the map between which one can't walk; 1 is the largest.
#pragma once

#include "engine/navigation/NavMeshData.h"

namespace packing {

engine::Bytes WriteTileGrid(const engine::NavMeshSource& ground, const engine::NavMeshData& mesh);

}  // namespace packing
