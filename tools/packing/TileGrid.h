// The file "scenegrids/NAME_tile.bytes": the ground's height at each corner of a grid of square metres, for those cells
// that one can walk on. The grid begins at the world's origin, so maps lie where x and z are positive. Areas
// are parts of the map between which one can't walk; 1 is the largest.
#pragma once

#include "engine/navigation/NavMeshData.h"

namespace packing {

engine::Bytes WriteTileGrid(const engine::NavMeshSource& ground, const engine::NavMeshData& mesh);

}  // namespace packing
