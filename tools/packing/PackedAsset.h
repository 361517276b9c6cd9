// One asset on its way into a bundle.
#pragma once

#include "engine/files/Bytes.h"

namespace packing {

struct PackedAsset {
    std::string name, kind;
    std::string file;  // its name in the archive
    engine::Bytes bytes;
    std::string type;  // the class of a data asset
    // The JSON that people wrote, and where, if the client gets another form of it: checks tell its lines.
    std::string source = {}, sourceFile = {};
};

}  // namespace packing
