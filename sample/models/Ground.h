// Builds the ground of a map as a grid of squares, and a simpler mesh of it for slow devices, with large triangles on
// even ground and small ones along paths and shadows.
//
//     return GroundOf(lines, 0.5f, [](float x, float z) { return std::pair(HeightAt(x, z), grass); });
#pragma once

#include "engine/content/MeshData.h"

namespace sample {

// `lines`: the grid lines in both directions. `smallest`: width in metres of the simpler mesh's small triangles, used
// where people walk. `look` returns the height and colour of a place.
engine::MeshData GroundOf(const std::vector<float>& lines, float smallest,
                          const std::function<std::pair<float, engine::Color>(float x, float z)>& look);

}  // namespace sample
