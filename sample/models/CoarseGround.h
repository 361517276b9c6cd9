// Ground as the quickest devices show it: large triangles where it is even, small ones along paths and shades.
//
//     ground.simpler.push_back({CoarseGround(lines, look), 0.6f});
#pragma once

#include "engine/content/MeshData.h"

namespace sample {

// As Shape::Field, with a power of two of squares on each side.
engine::MeshData CoarseGround(const std::vector<float>& lines,
                              const std::function<std::pair<float, engine::Color>(float x, float z)>& look);

}  // namespace sample
