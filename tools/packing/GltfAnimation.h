// Converts a glTF animation to a clip.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "tools/packing/GltfFile.h"

namespace packing {

// Reads an animation into `clip`. `pathOf` returns a node's path in the model's tree.
void ReadGltfAnimation(const GltfFile& file, const boost::json::object& animation,
                       const std::function<std::string(int64_t node)>& pathOf, engine::AnimationClip& clip);

}  // namespace packing
