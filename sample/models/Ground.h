// A map's ground: a net of squares between lines, and the same for the quickest devices, with large triangles where it
// is even and small ones along paths and shades.
//
//     return GroundOf(lines, 0.5f, [](float x, float z) { return std::pair(HeightAt(x, z), grass); });
#pragma once

#include "engine/content/MeshData.h"

namespace sample {

// `smallest`: how wide the small triangles are where people walk.
engine::MeshData GroundOf(const std::vector<float>& lines, float smallest,
                          const std::function<std::pair<float, engine::Color>(float x, float z)>& look);

}  // namespace sample
