// Numbers in tables that lead to rows of others.
#include "client/tables/AllTables.h"
#include "engine/core/Errors.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"

namespace packing {

using namespace engine;
using namespace client;

namespace {

class Tables {
public:
    explicit Tables(const BundleSource& config) : config_(config) {}

    // `use` gets each row with the name of its table. Hats, weapons and wings have tables under names of their own.
    template <class Row, class Use>
    void ForEach(Use use) const {
        std::string name = ToLower(std::string_view(Row::URL).substr(std::string_view("config/").size()));
        std::replace(name.begin(), name.end(), '/', '.');
        for (const PackedAsset& asset : config_.assets) {
            const bool isWorn = std::is_same_v<Row, attachmentConfig> && asset.name.starts_with("rawdata.");
            if (asset.name != name && !isWorn) continue;
            RawFile file;
            file.ReadFile(asset.bytes, asset.file);
            if (isWorn && file.CRC != Row::CRC) continue;
            for (int i = 0; i < file.EntryCount; ++i) {
                Row row;
                RawFileReaderUtils::ReadColumns(file, row);
                use(isWorn ? asset.name : Row::URL, row);
            }
        }
    }

    // Every number in these columns of `Row` that is more than 0 has its row in `Target`.
    template <class Row, class Target>
    void Follow(const std::vector<std::pair<const char*, std::function<std::vector<int>(const Row&)>>>& columns) const {
        std::set<int> known;
        ForEach<Target>([&](const std::string&, const Target& row) { known.insert(row.id); });
        ForEach<Row>([&](const std::string& table, const Row& row) {
            for (auto& [column, numbers] : columns)
                for (int number : numbers(row))
                    if (number > 0 && !known.contains(number))
                        throw FormatError(fmt::format("{}: the row {} has {} as \"{}\", which {} has no row for", table,
                                                      row.id, number, column, Target::URL));
        });
    }

private:
    const BundleSource& config_;
};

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

// How the blow kills: a behaviour, then how far and in what way he is thrown.
std::vector<int> DeathBy(const skillaction& row) {
    return row.deadBehavior.empty() ? std::vector<int>() : Numbers(row.deadBehavior[0]);
}

// Each for one kind of body.
std::vector<int> SoundsOf(const scenesoundindexconfig& row) {
    std::vector<int> sounds;
    for (const SharedList<int>& pair : row.model_sound_map)
        if (pair.size() > 1) sounds.push_back(pair[1]);
    return sounds;
}

void CheckEffects(const Tables& tables) {
    tables.Follow<skillaction, effectconfig>(
        {COLUMN(skillaction, effid), COLUMN(skillaction, hiteff), COLUMN(skillaction, effid_arrive)});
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
    tables.Follow<skillaction, skill_behavior_config>(
        {COLUMN(skillaction, flowBehavior), COLUMN(skillaction, targetBehavior), {"deadBehavior", DeathBy}});
    tables.Follow<buffconfig, common_behavior_config>(
        {COLUMN(buffconfig, finishBehavior), COLUMN(buffconfig, behavior)});
    tables.Follow<teleportconfig, common_behavior_config>(
        {COLUMN(teleportconfig, behaviorid), COLUMN(teleportconfig, changebehaviorid)});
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
        CheckSounds(tables);
        CheckMaps(tables, bundles);
    }
}

}  // namespace packing
