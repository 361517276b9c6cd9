#include "tools/packing/check/CheckContent.h"

#include "tools/packing/check/KnownThings.h"

namespace packing {

using namespace engine;

void CheckContent(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    CheckFields(bundles, ownComponents);
    const KnownThings known(bundles);
    CheckReferences(bundles, ownComponents, known);
    CheckMaterials(bundles);
    CheckFiles(bundles);
    CheckMotion(bundles, ownComponents);
    CheckTables(bundles, known);
    CheckShown(bundles);
    CheckLinks(bundles, ownComponents, known);
    CheckGlobals(bundles, ownComponents);
    CheckSceneData(bundles);
    CheckSettings(bundles);
    CheckTexts(bundles, known);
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
