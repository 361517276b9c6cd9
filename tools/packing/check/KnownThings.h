// What plain numbers and names lead to: rows of tables, graphs, places on bodies. References to assets and objects tell
// it by their types; these don't, as in {"SoundID": 53}.
//
//     KnownThings known(bundles);
//     if (known.Lacks("sound", "53")) ...
#pragma once

#include "tools/packing/BundleFolder.h"
#include "tools/packing/check/MadeNames.h"

namespace engine {
struct ShaderSource;
}

namespace packing {

class KnownThings {
public:
    static constexpr const char* ofScripts = "name in the scripts";

    explicit KnownThings(const std::vector<BundleSource>& bundles);

    // False also for kinds of which this content says nothing: a game without tables isn't asked for rows.
    bool Lacks(const std::string& kind, std::string_view name) const;

private:
    using Names = std::set<std::string, std::less<>>;

    void AddRows(const BundleSource& config);
    void AddShader(const engine::ShaderSource& shader);
    void AddAsset(const BundleSource& bundle, const PackedAsset& asset);

    std::map<std::string, Names, std::less<>> known_;  // by kind
    MadeNames made_;                                   // in the scripts
};

}  // namespace packing
