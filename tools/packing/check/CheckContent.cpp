#include "tools/packing/check/CheckContent.h"

namespace packing {

void CheckContent(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    CheckFields(bundles, ownComponents);
    CheckReferences(bundles);
    CheckNeeds(bundles);
    CheckMaterials(bundles);
    CheckFiles(bundles);
    CheckMotion(bundles);
    CheckTables(bundles);
    CheckLinks(bundles);
    CheckScripts(bundles);
    CheckSceneData(bundles);
    CheckSettings(bundles);
    CheckCutScenes(bundles);
}

}  // namespace packing
