// Lists all bundles, and for each the bundles that it refers to. Stored in the bundle that is named after the platform,
// as the asset "AssetBundleManifest".
#pragma once

#include "engine/core/Asset.h"

namespace engine {

class Manifest : public Asset {
public:
    static constexpr const char* assetName = "AssetBundleManifest";

    std::map<std::string, std::vector<std::string>> bundles;  // by bundle: the bundles that it refers to directly

    std::vector<std::string> AllBundles() const;
    // Returns direct and indirect dependencies, nearest first; empty for an unknown name.
    std::vector<std::string> AllDependencies(const std::string& bundle) const;

    BOOST_DESCRIBE_CLASS(Manifest, (Asset), (bundles), (), ())
};

}  // namespace engine
