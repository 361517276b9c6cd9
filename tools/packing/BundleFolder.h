// The sources of one bundle, as assets in their order.
#pragma once

#include "engine/files/Files.h"
#include "tools/packing/PackedAsset.h"

namespace packing {

struct BundleSource {
    std::string name;  // "ui/common.ab"
    int group = 0;
    std::vector<PackedAsset> assets;

    std::set<std::string> Needs() const;  // the bundles that its texts refer to
    engine::Bytes Write() const;
};

// A folder whose name ends in ".ab".
BundleSource ReadBundleFolder(const engine::fs::path& folder, std::string name);
// "config", "data", "lua" or "base": every file as text by the lower-case path behind its first part, "/" as ".".
BundleSource ReadDataFolder(const engine::fs::path& folder, std::string name);

}  // namespace packing
