#include "tools/packing/check/KnownThings.h"

#include "client/effects/flight/EffectBallistics.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "engine/animation/AnimatorController.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Naming.h"
#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"
#include "engine/render/PropertySheet.h"
#include "engine/render/Shader.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/Tables.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;
using namespace client;

namespace {

// Collects the texts and numbers of all members with the name `member`, at any depth. By default, these are the names
// of a template's or scene's objects and of everything else that has a "name".
void CollectNames(JsonReader& in, std::set<std::string, std::less<>>& names, std::string_view member = "name") {
    if (in.Peek() == JsonReader::Kind::List) {
        in.BeginList();
        while (in.NextItem()) CollectNames(in, names, member);
    } else if (in.Peek() == JsonReader::Kind::Object) {
        in.BeginObject();
        while (in.NextMember())
            if (in.key() == member && in.Peek() == JsonReader::Kind::Text)
                names.emplace(in.ReadText());
            else if (in.key() == member && in.Peek() == JsonReader::Kind::Number)
                names.insert(std::to_string(in.ReadInteger()));
            else
                CollectNames(in, names, member);
    } else {
        in.Skip();
    }
}

constexpr const char* anyState = "*";

bool IsRange(JsonReader& in) {
    ConditionMode mode{};
    ReadJson(in, TypeOf<ConditionMode>(), &mode);
    return mode == ConditionMode::Greater || mode == ConditionMode::Less;
}

// Collects the ids by which an animator selects its states: {"parameter": "nStateID", "mode": 6, "threshold": 1020}. If
// it selects them by ranges, adds `anyState`.
void CollectStates(JsonReader& in, std::set<std::string, std::less<>>& states) {
    if (in.Peek() == JsonReader::Kind::List) {
        in.BeginList();
        while (in.NextItem()) CollectStates(in, states);
    } else if (in.Peek() == JsonReader::Kind::Object) {
        bool isState = false, isRange = false;
        std::optional<double> threshold;
        in.BeginObject();
        while (in.NextMember())
            if (in.key() == "parameter")
                isState = in.ReadText() == "nStateID";
            else if (in.key() == "threshold")
                threshold = ParseNumber<double>(in.Skip());
            else if (in.key() == "mode")
                isRange = IsRange(in);
            else
                CollectStates(in, states);
        if (isState) states.insert(isRange ? anyState : std::to_string(int(threshold.value_or(0))));
    } else {
        in.Skip();
    }
}

// Returns whether the byte can be part of a name. Letters of other alphabets count, too; they consist of several bytes.
bool IsNamePart(char c) {
    const auto byte = static_cast<unsigned char>(c);
    return std::isalnum(byte) || c == '_' || byte >= 0x80;
}
void CollectWords(std::string_view text, std::set<std::string, std::less<>>& words) {
    while (!text.empty()) {
        const auto length = size_t(std::ranges::find_if_not(text, IsNamePart) - text.begin());
        if (length > 0) words.emplace(text.substr(0, length));
        text.remove_prefix(std::min(length + 1, text.size()));
    }
}

// Returns whether a behaviour tree's text contains the name, in quotes, at least twice. A variable whose name occurs
// only once is never declared or set.
bool IsWrittenTwice(std::string_view text, std::string_view name) {
    const std::string quoted = QuoteJson(name);
    return text.find(quoted) != text.rfind(quoted);
}

// Returns the names of the assets that components of the class `component` list in `member`. `kind` is the kind of
// these assets. Names that are written in the list itself are found by their key `name`.
std::set<std::string, std::less<>> ListedAssets(const std::vector<BundleSource>& bundles, const char* component,
                                                const char* member, const char* kind, const char* name = "name") {
    std::set<std::string, std::less<>> names;
    ContentIndex index(bundles);
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            if (!HasObjects(asset) || AsText(asset.bytes).find(component) == std::string_view::npos) continue;
            SourceTree(index, bundle, asset).ForEach([&](SourceObject& object) {
                const SourceComponent* lists = object.Find(component);
                const boost::json::value* list = lists ? lists->Find(member) : nullptr;
                if (!list || !list->is_array()) return;
                const std::string text = WriteJson(*list);
                JsonReader in(text, member);
                // adds the names of assets that are written in the list itself, instead of being referred to
                CollectNames(in, names, name);
                for (const boost::json::value& each : list->get_array())
                    if (const ContentIndex::Found found =
                            each.is_string() ? index.Find(bundle, each.get_string(), kind) : ContentIndex::Found())
                        names.insert(found.asset->name);
            });
        }
    return names;
}

}  // namespace

KnownThings::KnownThings(const std::vector<BundleSource>& bundles) {
    for (int layer = 0; layer < Layers::count; ++layer) known_["layer"].insert(Layers::Name(layer));
    known_["shader"];  // the program has shaders of its own, so names are checked even if the content has none
    for (const BundleSource& bundle : bundles) {
        known_["bundle"].insert(bundle.name);
        if (bundle.name == "config.ab") AddRows(bundle);
        for (const PackedAsset& asset : bundle.assets) AddAsset(bundle, asset);
    }
    Names& listed = known_["material in a MaterialConfigLoader"];
    listed = ListedAssets(bundles, "MaterialConfigLoader", "materials", "material");
    // "Skin@Ice" is what the material "@Ice" is for models with the shader "Skin".
    for (const std::string& name : Names(listed))
        if (const size_t at = name.find('@'); at != name.npos) listed.insert(name.substr(at));
    known_["material group"] = ListedAssets(bundles, "MaterialSwitcher", "mMaterialGroup", "material", "id");
    known_["map quality asset"] =
        ListedAssets(bundles, "R4OQualitySettingsBriskBehaviour", "m_SceneQualityAssets", "data");
    // All properties that the shaders loaded so far have, including those of the program.
    for (int id = 1; !PropertyName(id).empty(); ++id) known_["shader property"].insert(PropertyName(id));
    known_["shader keyword"].merge(Names(known_["shader property"]));
}

bool KnownThings::Lacks(const std::string& kind, std::string_view name) const {
    const auto names = known_.find(kind);
    const auto has = [&](std::string_view each) { return names->second.contains(each); };
    if (kind == "default attachment point") return Lacks("attachment point", name);
    if (kind == "material for whole models")
        return Lacks("bundle", MaterialConfigLoader::GetMaterialConfigPath(std::string(name)));
    if (kind == "scene_data.ab of the map") return Lacks("bundle", fmt::format("scenemap/{}/scene_data.ab", name));
    // Action graphs name only the window, which has a bundle of its own. "mainwin" is the whole interface.
    if (constexpr std::string_view windows = "window in "; kind.starts_with(windows))
        return ToLower(name) != "mainwin" &&
               Lacks("bundle", fmt::format("{}/{}.ab", kind.substr(windows.size()), ToLower(name)));
    if (names == known_.end() || has(anyState)) return false;
    if (kind == "shader" && Shader::Find(name)) return false;
    if (kind == "variable" && !Lacks(ofScripts, name)) return false;
    if (kind == "table" || kind == "action graph") return !has(ToLower(name));
    // of "Saddle/Seat", only "Seat" must exist
    if (kind == "attachment point") return !has(name.substr(name.rfind('/') + 1));
    if (kind != ofScripts) return !has(name);
    if (name.find(' ') != name.npos) return false;  // a text with spaces is a piece of Lua code, which isn't checked
    // of "Bag.Open", only "Open" must exist
    name.remove_prefix(name.find_last_of(".:") + 1);
    // "OnSkill1" may be defined as _G["OnSkill" .. i]
    return !has(name) && !has(name.substr(0, name.find_last_not_of("0123456789") + 1));
}

void KnownThings::Need(const std::string& kind, std::string_view name,
                       const std::function<void(const std::string& what)>& refuse) const {
    if (name.empty() || !Lacks(kind, name)) return;
    try {
        refuse(kind == ofScripts ? fmt::format("no Lua script contains \"{}\"", name)
                                 : fmt::format("there is no {} \"{}\"", kind, name));
    } catch (const FormatError& error) {
        constexpr std::string_view doubtful[] = {ofScripts, "variable", "animation", "default attachment point",
                                                 "sceneareaconfig row"};
        if (std::ranges::find(doubtful, kind) == std::end(doubtful)) throw;
        LogWarning("{}", error.what());
    }
}

void KnownThings::AddRows(const BundleSource& config) {
    const Tables tables(config);
    const auto add = [&]<class Row>(const char* kind, std::type_identity<Row>) {
        tables.ForEach<Row>([&](auto&, const Row& row) { known_[kind].insert(fmt::to_string(row.id)); });
    };
    add("effect", std::type_identity<effectconfig>());
    add("sound", std::type_identity<soundconfig>());
    add("model", std::type_identity<charactermodelconfig>());
    add("buff", std::type_identity<buffconfig>());
    add("skill", std::type_identity<skillconfig>());
    add("skill action", std::type_identity<skillaction>());
    add("skill behaviour", std::type_identity<skill_behavior_config>());
    known_["shaderconfig row"];  // The table is optional. Without it, every name is wrong.
    add("shaderconfig row", std::type_identity<shaderconfig>());
    add("behaviour", std::type_identity<common_behavior_config>());
    add("map", std::type_identity<sceneconfig>());
    known_["sceneareaconfig row"];  // the table is optional, too
    add("sceneareaconfig row", std::type_identity<sceneareaconfig>());
    add("teleport", std::type_identity<teleportconfig>());
    add("drop appearance", std::type_identity<dropobject_outfit_config>());
    // A skill's train station counts as a teleport, since a skill can start a train ride without a row in the table of
    // teleports.
    tables.ForEach<skill_behavior_config>([&](const std::string&, const skill_behavior_config& row) {
        for (const auto& parameter : row.nParam)
            if (std::string_view(parameter.key).starts_with("#TRAIN_STATION_ID"))
                known_["teleport"].insert(std::to_string(parameter.value));
    });
    for (const PackedAsset& asset : config.assets) {
        std::string place = "config/" + asset.name;
        std::replace(place.begin(), place.end(), '.', '/');
        known_["table"].insert(std::move(place));
        if (asset.name != "lookup.idleeffectgroupdata" || asset.source.empty()) continue;
        JsonReader in(asset.source, asset.place);
        CollectNames(in, known_["idle effect group"]);
    }
}

void KnownThings::AddShader(const ShaderSource& shader) {
    known_["shader"].insert(shader.name);
    known_["shader keyword"].insert(shader.keywords.begin(), shader.keywords.end());
}

void KnownThings::AddAsset(const BundleSource& bundle, const PackedAsset& asset) {
    if (bundle.name == "actions.ab") {
        known_["action graph"].insert(ToLower(asset.name));
        JsonReader in(asset.source.empty() ? "{}" : std::string_view(asset.source), asset.place);
        Names rides;  // train stations, which count as teleports even without a row in the table of teleports
        CollectNames(in, rides, "TrainStationID");
        if (!rides.empty()) known_["teleport"].merge(rides);
    }
    if (bundle.name == EffectBallisticsManager::bundleName) known_["flight"].insert(asset.name);
    if (asset.kind == "scene") known_["scene"].insert(asset.name);
    if (asset.kind == "shader") AddShader(ShaderSource::Parse(AsText(asset.bytes), PlaceOf(bundle, asset)));
    if (HasObjects(asset)) {
        Names names{"HP_MODEL_ROOT"};  // exists in every model
        JsonReader in(AsText(asset.bytes), asset.place);
        CollectNames(in, names);
        if (names.size() > 1) known_["attachment point"].merge(names);
    }
    if (asset.type.ends_with("AnimatorController")) {
        Names states;
        JsonReader in(AsText(asset.bytes), asset.place);
        CollectStates(in, states);
        if (!states.empty()) known_["animation"].merge(states);
    }
    if (asset.kind == "behaviour") {
        Names variables;
        JsonReader in(AsText(asset.bytes), asset.place);
        CollectNames(in, variables, "variable");
        std::erase_if(variables, [&](const std::string& name) { return !IsWrittenTwice(AsText(asset.bytes), name); });
        known_["variable"].merge(variables);
    }
    if (IsScript(asset)) CollectWords(AsText(asset.bytes), known_[ofScripts]);
}

}  // namespace packing
