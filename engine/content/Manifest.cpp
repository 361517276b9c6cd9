#include "engine/content/Manifest.h"

#include "engine/core/Lists.h"

namespace engine {

std::vector<std::string> Manifest::AllBundles() const {
    std::vector<std::string> names;
    for (auto& [name, needed] : bundles) names.push_back(name);
    return names;
}

std::vector<std::string> Manifest::AllDependencies(const std::string& bundle) const {
    std::vector<std::string> all{bundle};
    for (size_t i = 0; i < all.size(); ++i) {
        auto found = bundles.find(all[i]);
        if (found == bundles.end()) continue;
        for (const std::string& each : found->second)
            if (!Contains(all, each)) all.push_back(each);
    }
    all.erase(all.begin());
    return all;
}

}  // namespace engine
