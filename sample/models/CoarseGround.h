// Ground as the quickest devices show it: large triangles where it is even, small ones along paths and shades.
//
//     ground.simpler.push_back({CoarseGround(60, look), 0.6f});
#pragma once

#include "engine/content/MeshData.h"

namespace sample {

// `half` metres from the middle on both ways; `look` gives height and colour of a place.
engine::MeshData CoarseGround(float half,
                              const std::function<std::pair<float, engine::Color>(float x, float z)>& look);

}  // namespace sample
