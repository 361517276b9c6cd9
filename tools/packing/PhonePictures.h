// Phones draw AstcPictures without decoding them, which takes a ninth of the memory. Releases for phones therefore contain
// the pictures of materials, lightmaps and atlases in this form. All others stay exact: single sprites, pictures that
// components give to shaders, and small ones, which may be tables of colours. So does a large picture of a material from
// which the shader reads numbers, such as heights, if the shader says so: "#pragma property texture _Heights exact".
#pragma once

#include "engine/files/Files.h"
#include "tools/packing/BundleFolder.h"

namespace packing {

// Compressing a picture of 2048 x 2048 pixels takes a second, so this takes over those that the bundles in the folders
// `packed` have already. The last release comes first: another version of the encoder may write other bytes, and all
// players would download the picture again.
void CompressForPhones(std::vector<BundleSource>& bundles, const std::vector<engine::fs::path>& packed);

}  // namespace packing
