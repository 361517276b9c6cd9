// Combines many small images into one. A folder "icons.atlas" of PNG and JPG files becomes the texture "icons" and the
// atlas "icons", whose sprites are named after the files. Each sprite is also an asset of its own. "sprites.json" in
// the folder can add details to sprites: {"frame": {"border": [8, 8, 8, 8]}}.
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

struct Picture {
    std::string file;  // its path in the atlas's folder: "star.png"
    engine::Bytes bytes;
};

// Returns the texture, the atlas and its sprites. `place` is the folder, such as "ui/bag.ab/icons.atlas". `details` is
// the text of sprites.json, or empty. Throws if the images don't fit into 4096 x 4096 pixels.
std::vector<PackedAsset> MakeAtlas(const std::string& place, const std::vector<Picture>& pictures,
                                   const std::string& details);

}  // namespace packing
