// Reads the source files of a bundle.
#pragma once

#include "engine/files/SourceFiles.h"
#include "tools/packing/PackedAsset.h"
#include "tools/packing/SourceError.h"

namespace packing {

struct BundleSource {
    std::string name;  // "ui/common.ab"
    int group = 0;
    std::vector<PackedAsset> assets;  // the main asset first
    bool hasChosenMain = false;       // bundle.json names the main asset, or an asset has the bundle's name

    std::set<std::string> Needs() const;  // the bundles that its assets refer to
};

// Returns the path that messages show for an asset: its source file or, if the packer has created the asset, its file
// in the bundle.
inline std::string PlaceOf(const BundleSource& bundle, const PackedAsset& asset) {
    return asset.place.empty() ? bundle.name + "/" + asset.file : asset.place;
}

template <class Bundles, class Use>
void ForEachAsset(Bundles& bundles, Use use) {
    for (auto& bundle : bundles)
        for (auto& asset : bundle.assets) TellPlace(PlaceOf(bundle, asset), [&] { use(bundle, asset); });
}

// Reads a folder whose name ends in ".ab".
BundleSource ReadBundleFolder(const engine::fs::path& folder, std::string name);
// Reads the folder "config", "data", "lua" or "base". Each file becomes a text that is named after its path in the
// folder, in lower case and with "." in place of "/".
BundleSource ReadDataFolder(const engine::fs::path& folder, std::string name);

}  // namespace packing
