// Numbers in tables that lead to rows of others, and names that lead to bundles and assets.
#include "client/action/ActionDefine.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/tables/AllTables.h"
#include "engine/audio/AudioClip.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Errors.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/Tables.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

using namespace engine;
using namespace client;

namespace {

std::vector<int> Numbers(int number) {
    return {number};
}
std::vector<int> Numbers(const SharedList<int>& numbers) {
    return {numbers.begin(), numbers.end()};
}
// Effects by their places on a body.
std::vector<int> Numbers(const SharedList<strIntData>& places) {
    std::vector<int> numbers;
    for (const strIntData& place : places) numbers.push_back(place.ival);
    return numbers;
}

#define COLUMN(Row, name)                                       \
    {                                                           \
        #name, [](const Row& row) { return Numbers(row.name); } \
    }

// Skills hand their effects to the behaviours as "#EFF0", "#EFF1".
std::vector<int> EffectsOf(const skill_behavior_config& row) {
    std::vector<int> effects;
    for (const auto& parameter : row.nParam)
        if (std::string_view(parameter.key).starts_with("#EFF")) effects.push_back(parameter.value);
    return effects;
}

// How the blow kills: a behaviour, then how far and in what way he is thrown. And an effect, then how it is turned.
template <SharedList<int> skillaction::*list>
std::vector<int> First(const skillaction& row) {
    return (row.*list).empty() ? std::vector<int>() : Numbers((row.*list)[0]);
}
// One effect alone, or how it is placed, then those of which one is drawn.
template <SharedList<int> skillaction::*list>
std::vector<int> Placed(const skillaction& row) {
    std::vector<int> numbers = Numbers(row.*list);
    if (numbers.size() > 1) numbers.erase(numbers.begin());
    return numbers;
}

// Each for one kind of body.
std::vector<int> SoundsOf(const scenesoundindexconfig& row) {
    std::vector<int> sounds;
    for (const SharedList<int>& pair : row.model_sound_map)
        if (pair.size() > 1) sounds.push_back(pair[1]);
    return sounds;
}

void CheckEffects(const Tables& tables) {
    tables.Follow<skillaction, effectconfig>({{"effid", First<&skillaction::effid>},
                                              {"hiteff", Placed<&skillaction::hiteff>},
                                              {"effid_arrive", Placed<&skillaction::effid_arrive>}});
    tables.Follow<skill_behavior_config, effectconfig>({{"nParam", EffectsOf}});
    tables.Follow<buffconfig, effectconfig>({COLUMN(buffconfig, headeff), COLUMN(buffconfig, footeff),
                                             COLUMN(buffconfig, starteff), COLUMN(buffconfig, groundeff),
                                             COLUMN(buffconfig, haloeff), COLUMN(buffconfig, runeeff),
                                             COLUMN(buffconfig, anyeff_id), COLUMN(buffconfig, constantEffect),
                                             COLUMN(buffconfig, finisheff), COLUMN(buffconfig, effectId)});
    tables.Follow<scenejumpaction, effectconfig>(
        {COLUMN(scenejumpaction, startEffect), COLUMN(scenejumpaction, endEffect)});
    tables.Follow<charactermodelconfig, effectconfig>({COLUMN(charactermodelconfig, Effects)});
    tables.Follow<attachmentConfig, effectconfig>({COLUMN(attachmentConfig, Effects)});
    tables.Follow<skilllookup, effectconfig>(
        {COLUMN(skilllookup, mainEffectIDS), COLUMN(skilllookup, secondEffectIDS)});
    tables.Follow<dropobject_outfit_config, effectconfig>(
        {COLUMN(dropobject_outfit_config, effectID), COLUMN(dropobject_outfit_config, quality_effect),
         COLUMN(dropobject_outfit_config, trace_effect), COLUMN(dropobject_outfit_config, hit_effect)});
}

void CheckBehaviours(const Tables& tables) {
    tables.Follow<skillconfig, skill_behavior_config>(
        {COLUMN(skillconfig, behaviorid), COLUMN(skillconfig, show_behaviorid)});
    tables.Follow<skillconfig, skillaction>({COLUMN(skillconfig, mActionId), COLUMN(skillconfig, eActionId)});
    tables.Follow<skillaction, skill_behavior_config>({COLUMN(skillaction, flowBehavior),
                                                       COLUMN(skillaction, targetBehavior),
                                                       {"deadBehavior", First<&skillaction::deadBehavior>}});
    tables.Follow<buffconfig, common_behavior_config>(
        {COLUMN(buffconfig, finishBehavior), COLUMN(buffconfig, behavior)});
    tables.Follow<teleportconfig, common_behavior_config>(
        {COLUMN(teleportconfig, behaviorid), COLUMN(teleportconfig, changebehaviorid)});
}

// What a row hands to the graph: "#ANIM0".
void CheckSlots(const Tables& tables) {
    tables.ForEach<skill_behavior_config>([](const std::string& table, const skill_behavior_config& row) {
        const auto check = [&](std::string_view slot) {
            if (!slot.starts_with('#')) return;
            try {
                ActionDefine::GetSharedVariablesIndex(slot);
            } catch (const KeyNotFound& error) {
                throw FormatError(fmt::format("{}: the row {}: {}", table, row.id, error.what()));
            }
        };
        for (const auto& parameter : row.nParam) check(parameter.key);
        for (const auto& parameter : row.fParam) check(parameter.key);
    });
}

void CheckBodies(const Tables& tables) {
    tables.Follow<actorinitconfig, charactermodelconfig>({COLUMN(actorinitconfig, model)});
    tables.Follow<mountconfig, charactermodelconfig>({COLUMN(mountconfig, modelID)});
}

void CheckSounds(const Tables& tables) {
    tables.Follow<skillconfig, soundconfig>({COLUMN(skillconfig, soundId)});
    tables.Follow<skilllookup, soundconfig>({COLUMN(skilllookup, soundIDS)});
    // How a monster dies is a sound here, whatever its column is called.
    tables.Follow<monstersoundconfig, soundconfig>(
        {COLUMN(monstersoundconfig, bornSound), COLUMN(monstersoundconfig, deadBehavior)});
    tables.Follow<scenesoundindexconfig, soundconfig>(
        {COLUMN(scenesoundindexconfig, default_sound_id), {"model_sound_map", SoundsOf}});
}

#undef COLUMN

// ---- names

class NamesInRows {
public:
    NamesInRows(const Tables& tables, const std::vector<BundleSource>& bundles) : tables_(tables), index_(bundles) {
        for (const BundleSource& bundle : bundles) bundles_.emplace(bundle.name, &bundle);
    }

    template <class Row>
    using Columns = std::initializer_list<std::pair<const char*, std::string Row::*>>;

    template <class Row>
    void NeedBundles(Columns<Row> columns, std::string (*bundleOf)(const std::string&) = nullptr) const {
        tables_.ForEach<Row>([&](const std::string& table, const Row& row) {
            for (const auto& [column, name] : columns)
                if (!(row.*name).empty() && !bundles_.contains(bundleOf ? bundleOf(row.*name) : row.*name))
                    Refuse(table, row.id, column, row.*name);
        });
    }
    // In the bundle that `bundleOf` answers; whether that is there is another question.
    template <class Asset, class Row>
    void NeedAssets(Columns<Row> columns, std::function<std::string(const Row&)> bundleOf) const {
        tables_.ForEach<Row>([&](const std::string& table, const Row& row) {
            const auto bundle = bundles_.find(bundleOf(row));
            for (const auto& [column, name] : columns)
                if (bundle != bundles_.end() && !(row.*name).empty() &&
                    !index_.FindFor(typeid(Asset), *bundle->second, row.*name))
                    Refuse(table, row.id, column, row.*name);
        });
    }

private:
    [[noreturn]] static void Refuse(const std::string& table, int row, const char* column, const std::string& name) {
        throw FormatError(
            fmt::format("{}: the row {} has \"{}\" as \"{}\", and there is no such thing", table, row, name, column));
    }

    const Tables& tables_;
    ContentIndex index_;
    std::map<std::string, const BundleSource*> bundles_;
};

void CheckNames(const NamesInRows& names) {
    names.NeedBundles<charactermodelconfig>({{"AssetbundleName", &charactermodelconfig::AssetbundleName},
                                             {"SkinAB", &charactermodelconfig::SkinAB},
                                             {"Material", &charactermodelconfig::Material},
                                             {"AnimatorCtrl", &charactermodelconfig::AnimatorCtrl},
                                             {"FaceAssetbundleName", &charactermodelconfig::FaceAssetbundleName}});
    names.NeedBundles<attachmentConfig>({{"AssetbundleName", &attachmentConfig::AssetbundleName},
                                         {"SkinAB", &attachmentConfig::SkinAB},
                                         {"Material", &attachmentConfig::Material},
                                         {"AnimatorCtrl", &attachmentConfig::AnimatorCtrl}});
    names.NeedBundles<effectconfig>({{"assetbundleName", &effectconfig::assetbundleName}});
    names.NeedBundles<alarmconfig>({{"assetbundleName", &alarmconfig::assetbundleName}});
    names.NeedBundles<soundconfig>({{"bundleName", &soundconfig::bundleName}});
    names.NeedBundles<buffconfig>({{"material", &buffconfig::material}}, MaterialConfigLoader::GetMaterialConfigPath);

    names.NeedAssets<Template, effectconfig>({{"assetName", &effectconfig::assetName}},
                                             [](const effectconfig& row) { return row.assetbundleName; });
    names.NeedAssets<AudioClip, soundconfig>({{"assetName", &soundconfig::assetName}},
                                             [](const soundconfig& row) { return row.bundleName; });
    names.NeedAssets<TextAsset, skill_behavior_config>({{"behavior", &skill_behavior_config::behavior}},
                                                       [](auto&) { return "actions.ab"; });
    names.NeedAssets<TextAsset, common_behavior_config>({{"behavior", &common_behavior_config::behavior}},
                                                        [](auto&) { return "actions.ab"; });
}

void CheckMaps(const Tables& tables, const std::vector<BundleSource>& bundles) {
    const std::set<std::string> tiers = MapsOwnTiers(bundles);
    tables.ForEach<sceneconfig>([&](const std::string&, const sceneconfig& map) {
        const std::string wanted = fmt::format("scenemap/{}/scene_data.ab", map.scenedataname);
        if (map.scenedataname > 0 &&
            std::ranges::none_of(bundles, [&](const BundleSource& bundle) { return bundle.name == wanted; }))
            throw FormatError(fmt::format("{}: the row {} has {} as \"scenedataname\", and there is no {}",
                                          sceneconfig::URL, map.id, map.scenedataname, wanted));
        const std::string quality(map.sceneQualitySetting);
        if (!quality.empty() && !tiers.contains(quality))
            throw FormatError(
                fmt::format("{}: the row {} has \"{}\" as \"sceneQualitySetting\", and no component lists "
                            "such quality tiers",
                            sceneconfig::URL, map.id, quality));
    });
}

}  // namespace

void CheckTables(const std::vector<BundleSource>& bundles) {
    for (const BundleSource& bundle : bundles) {
        if (bundle.name != "config.ab") continue;
        const Tables tables(bundle);
        CheckEffects(tables);
        CheckBehaviours(tables);
        CheckSlots(tables);
        CheckBodies(tables);
        CheckSounds(tables);
        CheckNames({tables, bundles});
        CheckMaps(tables, bundles);
    }
}

}  // namespace packing
