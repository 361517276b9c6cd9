// What plain numbers and names lead to: rows of tables, graphs, places on bodies. References to assets and objects tell
// it by their types; these don't, as in {"SoundID": 53}. engine/core/Leads.h says which members lead to which kind;
// those are the kinds that the constructor collects.
//
//     KnownThings known(bundles);
//     known.Need("sound", "53", [&](const std::string& what) { in.Fail(what); });      "there is no sound "53""
#pragma once

#include "tools/packing/BundleFolder.h"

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
    // `refuse` throws. What a script may still bring, or an animator choose by ranges, becomes a warning.
    void Need(const std::string& kind, std::string_view name,
              const std::function<void(const std::string& what)>& refuse) const;

private:
    using Names = std::set<std::string, std::less<>>;

    void AddRows(const BundleSource& config);
    void AddShader(const engine::ShaderSource& shader);
    void AddAsset(const BundleSource& bundle, const PackedAsset& asset);

    std::map<std::string, Names, std::less<>> known_;  // by kind
};

}  // namespace packing
