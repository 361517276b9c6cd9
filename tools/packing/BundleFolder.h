// The sources of one bundle, as assets in their order.
#pragma once

#include "engine/core/Errors.h"
#include "engine/files/SourceFiles.h"
#include "tools/packing/PackedAsset.h"

namespace packing {

struct BundleSource {
    std::string name;  // "ui/common.ab"
    int group = 0;
    std::vector<PackedAsset> assets;

    std::set<std::string> Needs() const;  // the bundles that its texts refer to
    engine::Bytes Write() const;
};

// How messages name an asset.
inline std::string PlaceOf(const BundleSource& bundle, const PackedAsset& asset) {
    return asset.place.empty() ? bundle.name + "/" + asset.file : asset.place;
}

// Errors that know nothing of files, as "not an object", get this place.
template <class Use>
void TellPlace(const std::string& place, Use use) try {
    use();
} catch (const engine::Failure&) {
    throw;
} catch (const std::exception& error) {
    throw engine::FormatError(fmt::format("{}: {}", place, error.what()));
}

template <class Bundles, class Use>
void ForEachAsset(Bundles& bundles, Use use) {
    for (auto& bundle : bundles)
        for (auto& asset : bundle.assets) TellPlace(PlaceOf(bundle, asset), [&] { use(bundle, asset); });
}

// A folder whose name ends in ".ab".
BundleSource ReadBundleFolder(const engine::fs::path& folder, std::string name);
// "config", "data", "lua" or "base": every file as text by the lower-case path behind its first part, "/" as ".".
BundleSource ReadDataFolder(const engine::fs::path& folder, std::string name);

}  // namespace packing
