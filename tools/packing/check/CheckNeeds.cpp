// Members without which a component refuses to wake.
#include "engine/core/Errors.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;

static const std::map<std::string, std::vector<const char*>> needs{
    {"EntityConfig",
     {"m_LoadConfigTextAsset", "m_EntityCommonTextAsset", "EntityStateChangeHandlerAsset", "m_PetConfigJsonAsset",
      "EntityCombineBodyJsonConfigAsset", "FlowObjectEntityAttrMappingAsset", "entityQualityConfigAsset",
      "m_AnimatorActionConfig", "m_CommandConfig"}},
};

void CheckNeeds(const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            if (!HasObjects(asset)) continue;
            for (auto& [component, members] : needs) {
                if (AsText(asset.bytes).find(component) == std::string_view::npos) continue;
                SourceTree(index, bundle, asset).ForEach([&](const SourceObject& object) {
                    for (const SourceComponent& each : object.components)
                        for (const char* member : members)
                            if (each.Is(component) && !each.Find(member))
                                throw FormatError(fmt::format("{}: the {} needs a \"{}\", at line {}",
                                                              PlaceOf(bundle, asset), component, member,
                                                              LineOf(AsText(asset.bytes), component)));
                });
            }
        }
}

}  // namespace packing
