// Knows what plain numbers and names can refer to, as in {"SoundID": 53}: table rows, action graphs, attachment points
// and more. engine/core/Leads.h declares the kind for each member; the constructor collects what exists of each kind.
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

    // Returns whether the name is missing. Returns false if the content has nothing of this kind: a game without tables
    // doesn't need rows.
    bool Lacks(const std::string& kind, std::string_view name) const;
    // Calls `refuse`, which must throw, if the name is missing. If a script may still define it, this only becomes a
    // warning.
    void Need(const std::string& kind, std::string_view name,
              const std::function<void(const std::string& what)>& refuse) const;

private:
    using Names = std::set<std::string, std::less<>>;

    void AddRows(const BundleSource& config);
    void AddShader(const engine::ShaderSource& shader);
    void AddAsset(const BundleSource& bundle, const PackedAsset& asset);

    std::map<std::string, Names, std::less<>> known_;  // by kind, such as "sound": the names and ids that exist
};

}  // namespace packing
