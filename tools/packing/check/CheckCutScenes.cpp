// Checks each cut-scene: the names of its tracks and markers, components and their operations, arguments for scripts,
// and clips that would never be played. Also checks that the director provides the objects that its cut-scene needs.
#include "client/cutscene/ReflectionUtility.h"
#include "client/cutscene/tracks/creatures/RelatedObjectClips.h"
#include "engine/core/Component.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/json/JsonReader.h"
#include "engine/sequencer/CutScene.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;

namespace {

using Names = std::set<std::string, std::less<>>;

bool IsCutScene(const PackedAsset& asset) {
    return asset.type.ends_with("CutScene");
}

// The names of a cut-scene's tracks and markers, the references that it needs and those that its clips provide while it
// runs, and whether it uses variables.
struct CutSceneParts {
    Names tracks, markers, references, found;
    bool hasVariables = false;

    explicit CutSceneParts(const PackedAsset& cutScene) {
        JsonReader in(AsText(cutScene.bytes), cutScene.place);
        FieldCheck(in, [this](const Type& owner, std::string_view field, std::string_view text) {
            if (field == "name" && owner.Is(TypeOf<CutSceneTrack>())) tracks.emplace(text);
            const bool isReference = field == "name" && owner.fullName.find("ExposedReference<") != owner.fullName.npos;
            if (isReference && !text.empty()) references.emplace(text);
            if (field == "propertyName") found.emplace(text);
            if (field == "markerLabel") markers.emplace(text);
            hasVariables |= !text.empty() && (field == "bindingVariable" || field == "creatureVariable");
        }).Named(nullptr);
    }
};

// Returns whether the class, or one that derives from it, has an operation with this number of text parameters.
bool TakesTexts(const Type& type, const std::string& operation, size_t parameters) {
    return std::ranges::any_of(Type::All(), [&](const Type& each) {
        return each.Is(type) && client::ReflectionUtility::GetValidMethodInfo(each, operation, parameters);
    });
}

class CutSceneCheck {
public:
    CutSceneCheck(const PackedAsset& cutScene, const std::string& place)
        : in_(AsText(cutScene.bytes), place), parts_(cutScene) {}

    void Value(const std::string& key = "") {
        switch (in_.Peek()) {
            case JsonReader::Kind::Object:
                return Members(key);
            case JsonReader::Kind::List:
                in_.BeginList();
                while (in_.NextItem()) Value(key);
                return;
            case JsonReader::Kind::Text:
                return Follow(key, std::string(in_.ReadText()));
            default:
                in_.Skip();
        }
    }

private:
    // The members of one JSON object: their values as text, by name.
    using Texts = std::map<std::string, std::string, std::less<>>;

    void Members(const std::string& place) {
        Texts texts;
        size_t parameters = 0;
        in_.BeginObject();
        while (in_.NextMember()) {
            const std::string key(in_.key());
            JsonReader member = in_;
            if (member.Peek() == JsonReader::Kind::Text)
                texts[key] = member.ReadText();
            else if (member.Peek() != JsonReader::Kind::List)
                texts[key] = member.Skip();
            else if (key == "parameters")
                for (member.BeginList(); member.NextItem(); member.Skip()) ++parameters;
            Value(key);
        }
        if (place == "clips") CheckClip(texts);
        if (place.ends_with("CutScene")) CheckLength(ParseNumber<double>(texts["duration"]).value_or(0));
        if (place == "args") CheckArgument(texts);
        CheckOperation(texts["componentName"], texts["methodName"], parameters);
    }

    void CheckClip(Texts& clip) {
        const auto has = [&asset = clip["asset"]](const char* field) { return asset.find(field) != asset.npos; };
        const bool isHeld = clip["holdBefore"] == "true" || clip["holdAfter"] == "true";
        if (has("\"markerLabel\"") || isHeld) return;
        if (ParseNumber<double>(clip["duration"]).value_or(0) <= 0)
            in_.Fail("a clip without a duration is never played,");
        // a clip with `isMustExecute` also acts if the cut-scene ends before it
        if (!has("\"isMustExecute\""))
            lastStart_ = std::max(lastStart_, ParseNumber<double>(clip["start"]).value_or(0));
    }
    void CheckLength(double duration) const {
        if (duration > 0 && lastStart_ > duration)
            LogWarning("{}: a clip starts at {} s, but the cut-scene ends at {} s", in_.name(), lastStart_, duration);
    }
    void CheckArgument(Texts& argument) {
        const int type = ParseNumber<int>(argument["type"]).value_or(0);
        if (!client::ReflectionUtility::IsArgument(uint8_t(type), argument["value"]))
            in_.Fail(fmt::format("\"{}\" is not an argument of type {},", argument["value"], type));
    }
    void CheckOperation(const std::string& component, const std::string& operation, size_t parameters) {
        const Type* type = component.empty() ? nullptr : Type::Find(component);
        if (type && !operation.empty() && !TakesTexts(*type, operation, parameters))
            in_.Fail(fmt::format("{} has no operation \"{}\" with {} parameters,", component, operation, parameters));
    }

    void Follow(const std::string& key, const std::string& text) {
        const auto need = [&](const char* what, bool isThere) {
            if (!isThere && !text.empty()) in_.Fail(fmt::format("there is no {} \"{}\",", what, text));
        };
        if (key == "jumpToMark") need("marker", parts_.markers.contains(text));
        if (key == "setToTrackName" || key == "compareValToTrackName") need("track", parts_.tracks.contains(text));
        if (key == "variableKeys")
            need("part of a creature",
                 std::ranges::find(client::relatedObjectKeys, text) != std::end(client::relatedObjectKeys));
        // only the game's own program may know this component class
        if (key == "componentName" && !text.empty() && !Type::Find(text))
            LogWarning("{}: the client has no component \"{}\"", in_.name(), text);
    }

    JsonReader in_;
    const CutSceneParts parts_;
    double lastStart_ = 0;  // when the last clip starts
};

// Warns about variables that are read, but that no clip and no script sets. The local player's variable is set by the code
// that plays the cut-scene.
void CheckVariables(const std::vector<BundleSource>& bundles, const PackedAsset& cutScene, const std::string& place) {
    static const Names readers{"bindingVariable", "parentVariable", "sourceGameObjectVariable", "creatureVariables"};
    Names wanted, given{"mainPlayerCreature"};
    const std::function<void(JsonReader&, Names&)> collect = [&](JsonReader& in, Names& names) {
        if (in.Peek() == JsonReader::Kind::Object) {
            in.BeginObject();
            while (in.NextMember()) collect(in, readers.contains(in.key()) ? wanted : given);
        } else if (in.Peek() == JsonReader::Kind::List) {
            in.BeginList();
            while (in.NextItem()) collect(in, names);
        } else if (in.Peek() == JsonReader::Kind::Text) {
            names.emplace(in.ReadText());
        } else {
            in.Skip();
        }
    };
    JsonReader in(AsText(cutScene.bytes), place);
    collect(in, given);
    for (const std::string& name : wanted)
        if (!name.empty() && !given.contains(name) && !Stands(bundles, IsScript, name))
            LogWarning("{}: nothing sets the variable \"{}\", at line {}", place, name,
                       LineOf(AsText(cutScene.bytes), name));
}

// Checks that the director's bindings and references match its cut-scene.
void CheckDirector(const SourceTree& tree, const SourceObject& object, const SourceComponent& director,
                   const std::string& place) {
    const ContentIndex::Found found = tree.FindAsset(director, "asset", "data");
    if (!found || !IsCutScene(*found.asset)) return;
    const std::string& cutScene = found.asset->name;
    const CutSceneParts parts(*found.asset);
    using Bindings = std::vector<std::map<std::string, Variant>>;
    // Bindings from a template aren't checked, since they may belong to other cut-scenes.
    for (const auto& binding : director.FindOwn("bindings") ? director.Get<Bindings>("bindings") : Bindings()) {
        auto track = binding.find("track");
        if (track != binding.end() && !parts.tracks.contains(track->second.ToText()))
            throw FormatError(fmt::format("{}: the director binds the track \"{}\", which {} doesn't have", place,
                                          track->second.ToText(), cutScene));
    }
    const boost::json::value* known = director.Find("references");
    for (const std::string& name : parts.references)
        if (!parts.found.contains(name) && (!known || !known->is_object() || !known->get_object().contains(name)))
            LogWarning("{}: {} needs \"{}\" in the director's references", place, cutScene, name);

    // Variables are stored by a component on the director's object or above it. If there is none, this only logs a
    // warning, since a scene that uses the template may provide the component.
    if (!parts.hasVariables) return;
    for (const SourceObject* at = &object; at; at = at->parent)
        if (std::ranges::any_of(at->components, [](auto& each) { return each.Is("TimelineVariables"); })) return;
    LogWarning("{}: {} uses variables, but \"{}\" has no TimelineVariables to store them", place, cutScene,
               object.name);
}

}  // namespace

void CheckCutScenes(const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        const std::string place = PlaceOf(bundle, asset);
        if (IsCutScene(asset)) {
            CutSceneCheck(asset, place).Value();
            CheckVariables(bundles, asset, place);
        }
        if (!HasObjects(asset) || AsText(asset.bytes).find("Director\"") == std::string_view::npos) return;
        SourceTree tree(index, bundle, asset);
        tree.ForEach([&](SourceObject& object) {
            for (const SourceComponent& component : object.components)
                // Components that a template has added are checked in the template's own file.
                if (component.isWritable() && component.IsNamed("Director"))
                    CheckDirector(tree, object, component, place);
        });
    });
}

}  // namespace packing
