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

// Its bytes are in the client's own form now: "leap.action.json" is there as "leap.bytes".
inline void BecomeText(PackedAsset& asset) {
    asset.kind = "text";
    asset.file = asset.file.substr(0, asset.file.rfind('.', asset.file.rfind('.') - 1)) + ".bytes";
}

}  // namespace packing
