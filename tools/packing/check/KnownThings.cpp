#include "tools/packing/check/KnownThings.h"

#include "client/effects/flight/EffectBallistics.h"
#include "engine/animation/AnimatorController.h"
#include "engine/core/Naming.h"
#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"
#include "engine/render/Shader.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/ScriptText.h"
#include "tools/packing/check/Tables.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;
using namespace client;

namespace {

// Of the objects of a template or a scene, and of whatever else has one there. Or the numbers of another member.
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

// By which state an animator goes: {"parameter": "nStateID", "mode": 6, "threshold": 1020}. Some go by ranges.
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

}  // namespace

KnownThings::KnownThings(const std::vector<BundleSource>& bundles) {
    for (int layer = 0; layer < Layers::count; ++layer) known_["layer"].insert(Layers::Name(layer));
    for (const char* builtIn : {"Color", "Texture", "Plain", "Sky"}) AddShader(Shader::Find(builtIn)->source());
    for (const BundleSource& bundle : bundles) {
        known_["bundle"].insert(bundle.name);
        if (bundle.name == "config.ab") AddRows(bundle);
        for (const PackedAsset& asset : bundle.assets) AddAsset(bundle, asset);
    }
}

bool KnownThings::Lacks(const std::string& kind, std::string_view name) const {
    const auto names = known_.find(kind);
    if (names == known_.end()) return false;
    if (kind == "animation" && names->second.contains(anyState)) return false;
    if (kind == "table") return !names->second.contains(ToLower(name));
    if (kind == "place on a body") name.remove_prefix(name.rfind('/') + 1);  // "Saddle/Seat"
    return !names->second.contains(name) && !(kind == ofScripts && made_.MayHave(name));
}

void KnownThings::AddRows(const BundleSource& config) {
    const Tables tables(config);
    const auto add = [&]<class Row>(const char* kind, std::type_identity<Row>) {
        for (int id : tables.Ids<Row>()) known_[kind].insert(std::to_string(id));
    };
    add("effect", std::type_identity<effectconfig>());
    add("sound", std::type_identity<soundconfig>());
    add("body", std::type_identity<charactermodelconfig>());
    add("buff", std::type_identity<buffconfig>());
    add("skill", std::type_identity<skillconfig>());
    add("behaviour", std::type_identity<common_behavior_config>());
    add("map", std::type_identity<sceneconfig>());
    add("teleport", std::type_identity<teleportconfig>());
    add("look of a drop", std::type_identity<dropobject_outfit_config>());
    // A skill can be a ride, too.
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
        JsonReader in(asset.source, asset.sourceFile);
        CollectNames(in, known_["group of idle effects"]);
    }
}

void KnownThings::AddShader(const ShaderSource& shader) {
    known_["shader"].insert(shader.name);
    for (const ShaderProperty& property : shader.properties) known_["value of a shader"].insert(property.name);
    known_["keyword of a shader"].insert(shader.keywords.begin(), shader.keywords.end());
}

void KnownThings::AddAsset(const BundleSource& bundle, const PackedAsset& asset) {
    if (bundle.name == "actions.ab") {
        known_["action graph"].insert(asset.name);
        JsonReader in(asset.source.empty() ? "{}" : std::string_view(asset.source), asset.sourceFile);
        Names rides;  // that need no teleport
        CollectNames(in, rides, "TrainStationID");
        if (!rides.empty()) known_["teleport"].merge(rides);
    }
    if (bundle.name == EffectBallisticsManager::bundleName) known_["flight"].insert(asset.name);
    if (asset.kind == "material" || asset.kind == "scene") known_[asset.kind].insert(asset.name);
    if (asset.kind == "shader") AddShader(ShaderSource::Parse(AsText(asset.bytes), PlaceOf(bundle, asset)));
    if (HasObjects(asset)) {
        Names names{"HP_MODEL_ROOT"};  // which every model has
        JsonReader in(AsText(asset.bytes), asset.file);
        CollectNames(in, names);
        if (names.size() > 1) known_["place on a body"].merge(names);
    }
    if (asset.type.ends_with("AnimatorController")) {
        Names states;
        JsonReader in(AsText(asset.bytes), asset.file);
        CollectStates(in, states);
        if (!states.empty()) known_["animation"].merge(states);
    }
    if (!IsScript(asset)) return;
    const std::vector<ScriptWord> words = WordsOf(AsText(asset.bytes));
    made_.Note(words);
    for (const ScriptWord& word : words) known_[ofScripts].emplace(word.text);
}

}  // namespace packing
