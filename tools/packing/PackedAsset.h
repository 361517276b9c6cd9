// An asset that is being packed into a bundle.
#pragma once

#include "engine/files/Bytes.h"

namespace packing {

struct PackedAsset {
    std::string name, kind;
    std::string file;  // its name in the archive
    engine::Bytes bytes;
    std::string type;  // the class of a data asset
    // The file that its author wrote, relative to the source folder, for messages. Empty if the packer has created the
    // asset.
    std::string place = {};
    std::string source = {};  // the author's JSON, if the client gets another format: for line numbers in messages
    // The file that clients get (ClipFile.h), if `bytes` is only a short text for the checks.
    engine::Bytes clip = {};
};

// Renames an asset that has been converted to the client's own format: "leap.action.json" becomes "leap.bytes".
inline void BecomeText(PackedAsset& asset) {
    asset.kind = "text";
    asset.file = asset.file.substr(0, asset.file.rfind('.', asset.file.rfind('.') - 1)) + ".bytes";
}

}  // namespace packing
