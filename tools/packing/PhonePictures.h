// Phones draw AstcPictures without decoding them, which takes a ninth of the memory. Releases for phones therefore contain
// the pictures that materials draw as "_MainTex" in this form. All others stay exact: sprites, atlases, what shaders read
// under other names, such as noise or heights, and small pictures, which may be tables of colours.
#pragma once

#include "engine/files/Files.h"
#include "tools/packing/BundleFolder.h"

namespace packing {

// Compressing a picture of 2048 x 2048 pixels takes a second, so this takes over those that the bundles in one of the
// folders `packed` have already. The last release comes first: compressed by another packer, a picture would differ.
void CompressForPhones(std::vector<BundleSource>& bundles, const std::vector<engine::fs::path>& packed);

}  // namespace packing
