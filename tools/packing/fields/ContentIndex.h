// Finds assets by the names that content uses: "stone" in the same bundle, "ui/common.ab:stone" in another one, both
// with or without a leading "@".
#pragma once

#include <boost/json/value.hpp>

#include "engine/math/Shapes.h"
#include "tools/packing/BundleFolder.h"

namespace packing {

class ContentIndex {
public:
    struct Found {
        const BundleSource* bundle = nullptr;
        const PackedAsset* asset = nullptr;
        explicit operator bool() const { return asset; }
        bool operator==(const Found&) const = default;
    };

    explicit ContentIndex(const std::vector<BundleSource>& bundles);
    Found Find(const BundleSource& from, std::string_view reference, std::string_view kind) const;
    // Returns the asset that the client would use for a field of type `wanted`.
    Found FindFor(const std::type_info& wanted, const BundleSource& from, std::string_view reference) const;
    // Returns the JSON of a template, scene or data asset. It is parsed only once.
    const boost::json::value& Document(const PackedAsset& asset);
    const engine::Bounds& BoundsOf(const PackedAsset& mesh);

private:
    std::unordered_map<std::string, Found> assets_;  // the key is a bundle, a kind and a lower-case name
    std::set<std::string> kinds_;
    std::unordered_map<const PackedAsset*, boost::json::value> documents_;
    std::unordered_map<const PackedAsset*, engine::Bounds> bounds_;
};

}  // namespace packing
