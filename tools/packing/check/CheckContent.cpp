#include "tools/packing/check/CheckContent.h"

namespace packing {

void CheckContent(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    CheckFields(bundles, ownComponents);
    CheckReferences(bundles);
    CheckNeeds(bundles);
    CheckMaterials(bundles);
    CheckFiles(bundles);
    CheckMotion(bundles, ownComponents);
    CheckTables(bundles);
    CheckShown(bundles);
    CheckLinks(bundles);
    CheckScripts(bundles, ownComponents);
    CheckSceneData(bundles);
    CheckSettings(bundles);
    CheckTexts(bundles);
    CheckCutScenes(bundles);
}

bool Stands(const std::vector<BundleSource>& bundles, bool (*isOfKind)(const PackedAsset&), std::string_view words) {
    return std::ranges::any_of(bundles, [&](const BundleSource& bundle) {
        return std::ranges::any_of(bundle.assets, [&](const PackedAsset& asset) {
            return isOfKind(asset) && engine::AsText(asset.bytes).find(words) != std::string_view::npos;
        });
    });
}

}  // namespace packing
