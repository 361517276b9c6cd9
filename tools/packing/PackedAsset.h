// One asset on its way into a bundle.
#pragma once

#include "engine/files/Bytes.h"

namespace packing {

struct PackedAsset {
    std::string name, kind;
    std::string file;  // its name in the archive
    engine::Bytes bytes;
    std::string type;  // the class of a data asset
    // The file that its author wrote, as a path in the folder of sources: messages name it. Empty for what the packer adds.
    std::string place = {};
    std::string source = {};  // the author's JSON, if the client gets another form of it: messages tell its lines
};

// Its bytes are in the client's own form now: "leap.action.json" is there as "leap.bytes".
inline void BecomeText(PackedAsset& asset) {
    asset.kind = "text";
    asset.file = asset.file.substr(0, asset.file.rfind('.', asset.file.rfind('.') - 1)) + ".bytes";
}

}  // namespace packing
