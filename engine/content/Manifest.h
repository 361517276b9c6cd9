// Which bundles there are, and which need others. It lies in the bundle named after the platform, as the asset
// "AssetBundleManifest".
#pragma once

#include "engine/core/Asset.h"

namespace engine {

class Manifest : public Asset {
public:
    static constexpr const char* assetName = "AssetBundleManifest";

    std::map<std::string, std::vector<std::string>> bundles;  // with those each one refers to itself

    std::vector<std::string> AllBundles() const;
    // Direct and indirect ones, nearest first; none for an unknown name.
    std::vector<std::string> AllDependencies(const std::string& bundle) const;

    BOOST_DESCRIBE_CLASS(Manifest, (Asset), (bundles), (), ())
};

}  // namespace engine
