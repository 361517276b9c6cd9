// Checks the JSON texts that components read when they wake up. The client ignores unknown members there.
#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/casts/skillJsonConfig.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"
#include "client/scene/groundevents/GroundEventConfing.h"
#include "engine/core/Leads.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;

// Returns the class that describes each text, by the name of the component's member that refers to the text.
static const std::map<std::string, const Type*>& TypesOfTexts() {
    using namespace client;
    static const std::map<std::string, const Type*> types{
        {"m_LoadConfigTextAsset", &TypeOf<EntityBodyPartLoadConfig>()},
        {"m_EntityCommonTextAsset", &TypeOf<EntityCommonConfig>()},
        {"m_EntityAttrIDTextAsset", &TypeOf<EntityAttrID>()},
        {"m_footEffectTextAsset", &TypeOf<FootEffectConfig>()},
        {"EntityStateChangeHandlerAsset", &TypeOf<std::map<int, std::vector<EntityMaskOperation>>>()},
        {"m_PetConfigJsonAsset", &TypeOf<std::map<int, PetJsonConfig>>()},
        {"EntityCombineBodyJsonConfigAsset", &TypeOf<EntityCombineBodyConfig>()},
        {"FlowObjectEntityAttrMappingAsset", &TypeOf<FlowObjectEntityAttrMapping>()},
        {"SkillDamageConfigDataAsset", &TypeOf<decltype(skillJsonConfig::SkillDamageConfig)>()},
        {"PassiveSkillDamageDataAsset", &TypeOf<decltype(skillJsonConfig::PassiveSkillDamageConfig)>()},
        {"m_SkillTextInfoTextAsset", &TypeOf<decltype(skillJsonConfig::skillTextDamageInfo)>()},
        {"GroundEventConfigAsset", &TypeOf<GroundEventConfing>()}};
    return types;
}

void CheckTexts(const std::vector<BundleSource>& bundles, const KnownThings& known) {
    const FieldCheck::Visitor follow = [&](const Type& owner, std::string_view member, JsonReader value) {
        FollowLink(known, Lead::Of(owner, member), value);
    };
    ContentIndex index(bundles);
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        const auto names = [&](auto& text) { return AsText(asset.bytes).find(text.first) != std::string_view::npos; };
        if (!HasObjects(asset) || std::ranges::none_of(TypesOfTexts(), names)) return;
        SourceTree tree(index, bundle, asset);
        tree.ForEach([&](SourceObject& object) {
            for (const SourceComponent& component : object.components)
                for (const auto& [member, type] : TypesOfTexts())
                    if (const ContentIndex::Found text = tree.FindAsset(component, member, "text")) {
                        JsonReader in(AsText(text.asset->bytes), PlaceOf(*text.bundle, *text.asset));
                        FieldCheck(in, nullptr, follow).Value(type);
                        in.End();
                    }
        });
    });
}

}  // namespace packing
