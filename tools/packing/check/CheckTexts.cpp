// JSON texts that components read when they wake: the client passes over a misspelt member there.
#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/casts/skillJsonConfig.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"
#include "client/scene/groundevents/GroundEventConfing.h"
#include "engine/json/StrictRecords.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;

// By the members that name them.
static const std::map<std::string, void (*)(std::string_view text, const std::string& place)>& TextReaders() {
    using namespace client;
    const auto as = []<class T>(std::type_identity<T>) {
        return +[](std::string_view text, const std::string& place) { ReadJsonStrictly<T>(text, place); };
    };
    static const std::map<std::string, void (*)(std::string_view, const std::string&)> readers{
        {"m_LoadConfigTextAsset", as(std::type_identity<EntityBodyPartLoadConfig>())},
        {"m_EntityCommonTextAsset", as(std::type_identity<EntityCommonConfig>())},
        {"m_EntityAttrIDTextAsset", as(std::type_identity<EntityAttrID>())},
        {"m_footEffectTextAsset", as(std::type_identity<FootEffectConfig>())},
        {"EntityStateChangeHandlerAsset", as(std::type_identity<std::map<int, std::vector<EntityMaskOperation>>>())},
        {"m_PetConfigJsonAsset", as(std::type_identity<std::map<int, PetJsonConfig>>())},
        {"EntityCombineBodyJsonConfigAsset", as(std::type_identity<EntityCombineBodyConfig>())},
        {"FlowObjectEntityAttrMappingAsset", as(std::type_identity<FlowObjectEntityAttrMapping>())},
        {"SkillDamageConfigDataAsset", as(std::type_identity<decltype(skillJsonConfig::SkillDamageConfig)>())},
        {"PassiveSkillDamageDataAsset", as(std::type_identity<decltype(skillJsonConfig::PassiveSkillDamageConfig)>())},
        {"m_SkillTextInfoTextAsset", as(std::type_identity<decltype(skillJsonConfig::skillTextDamageInfo)>())},
        {"GroundEventConfigAsset", as(std::type_identity<GroundEventConfing>())}};
    return readers;
}

void CheckTexts(const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            const auto names = [&](auto& reader) {
                return AsText(asset.bytes).find(reader.first) != std::string_view::npos;
            };
            if (!HasObjects(asset) || std::ranges::none_of(TextReaders(), names)) continue;
            SourceTree tree(index, bundle, asset);
            tree.ForEach([&](SourceObject& object) {
                for (const SourceComponent& component : object.components)
                    for (const auto& [member, read] : TextReaders())
                        if (const ContentIndex::Found text = tree.FindAsset(component, member, "text"))
                            read(AsText(text.asset->bytes), PlaceOf(*text.bundle, *text.asset));
            });
        }
}

}  // namespace packing
