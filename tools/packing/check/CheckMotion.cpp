// Names inside animators and cut-scenes: parameters, states, tracks, and the objects and bones that they move.
#include "engine/animation/AnimatorController.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/sequencer/CutScene.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/FieldCheck.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

using Names = std::set<std::string, std::less<>>;

// ---- the parameters and states of one controller

void CheckController(const PackedAsset& asset, const std::string& place) {
    Names parameters, states{""};
    JsonReader first(AsText(asset.bytes), place);
    FieldCheck(first, [&](const Type& owner, std::string_view field, std::string_view text) {
        if (field != "name") return;
        if (owner.Is(TypeOf<AnimatorParameter>())) parameters.emplace(text);
        if (owner.Is(TypeOf<AnimatorState>()) || owner.Is(TypeOf<AnimatorStateMachine>())) states.emplace(text);
    }).Named(nullptr);

    JsonReader second(AsText(asset.bytes), place);
    FieldCheck(second, [&](const Type& owner, std::string_view field, std::string_view text) {
        const bool isParameter = field == "parameter" || field == "blendParameter" || field == "speedParameter";
        if (isParameter && !text.empty() && !parameters.contains(text))
            second.Fail(fmt::format("the parameter \"{}\", which this controller hasn't got,", text));
        const bool isState = field == "initial" || (field == "to" && owner.Is(TypeOf<AnimatorTransition>()));
        if (isState && !states.contains(text) && !states.contains(text.substr(text.rfind('.') + 1)))
            second.Fail(fmt::format("the state \"{}\", which this controller hasn't got,", text));
    }).Named(nullptr);
}

// ---- what one component moves

struct CutSceneNames {
    Names tracks, references;
};

CutSceneNames NamesIn(const PackedAsset& cutScene) {
    CutSceneNames names;
    JsonReader in(AsText(cutScene.bytes), cutScene.file);
    FieldCheck(in, [&](const Type& owner, std::string_view field, std::string_view text) {
        if (field != "name" || text.empty()) return;
        if (owner.Is(TypeOf<CutSceneTrack>())) names.tracks.emplace(text);
        if (owner.fullName.find("ExposedReference<") != owner.fullName.npos) names.references.emplace(text);
    }).Named(nullptr);
    return names;
}

void CheckDirector(const SourceTree& tree, const SourceComponent& director, const std::string& place) {
    const ContentIndex::Found cutScene = tree.FindAsset(director, "asset", "data");
    if (!cutScene || !cutScene.asset->type.ends_with("CutScene")) return;
    const CutSceneNames names = NamesIn(*cutScene.asset);
    for (const auto& binding : director.Get<std::vector<std::map<std::string, Variant>>>("bindings")) {
        auto track = binding.find("track");
        if (track != binding.end() && !names.tracks.contains(track->second.ToText()))
            throw FormatError(fmt::format("{}: the director binds the track \"{}\", which {} hasn't got", place,
                                          track->second.ToText(), cutScene.asset->name));
    }
    const json::value* known = director.Find("references");
    for (const std::string& name : names.references)
        if (!known || !known->is_object() || !known->get_object().contains(name))
            LogWarning("{}: {} asks for \"{}\", which the director's references haven't got", place,
                       cutScene.asset->name, name);
}

const SourceObject* Below(const SourceObject& from, std::string_view path) {
    const SourceObject* at = &from;
    while (!path.empty() && at) {
        const std::string_view step = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(step.size() + 1, path.size()));
        auto child = std::ranges::find_if(at->children, [&](auto& each) { return each->name == step; });
        at = child == at->children.end() ? nullptr : child->get();
    }
    return at;
}

// Bodies may share clips and have fewer bones.
void CheckBones(const SourceTree& tree, const SourceObject& object, const SourceComponent& animator,
                const std::string& place) {
    const ContentIndex::Found controller = tree.FindAsset(animator, "controller", "data");
    if (!controller || !controller.asset->type.ends_with("AnimatorController")) return;
    Names clips;
    JsonReader in(AsText(controller.asset->bytes), controller.asset->file);
    FieldCheck(in, [&](const Type&, std::string_view field, std::string_view text) {
        if (field == "clip") clips.emplace(text);
    }).Named(nullptr);
    for (const std::string& name : clips) {
        const ContentIndex::Found clip = tree.index().Find(*controller.bundle, name, "data");
        if (!clip) continue;
        JsonReader motion(AsText(clip.asset->bytes), clip.asset->file);
        FieldCheck(motion, [&](const Type& owner, std::string_view field, std::string_view path) {
            if (field == "path" && owner.Is(TypeOf<BoneMotion>()) && !Below(object, path))
                LogWarning("{}: {} moves \"{}\", which {} hasn't got", place, name, path, object.name);
        }).Named(nullptr);
    }
}

bool Concerns(const PackedAsset& asset) {
    const std::string_view text = AsText(asset.bytes);
    return (asset.kind == "template" || asset.kind == "scene") &&
           (text.find("Director\"") != text.npos || text.find("Animator\"") != text.npos);
}

}  // namespace

void CheckMotion(const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            const std::string place = PlaceOf(bundle, asset);
            if (asset.type.ends_with("AnimatorController")) CheckController(asset, place);
            if (!Concerns(asset)) continue;
            SourceTree tree(index, bundle, asset);
            tree.ForEach([&](SourceObject& object) {
                for (const SourceComponent& component : object.components) {
                    if (!component.isWritable()) continue;  // a template's: its own file is checked
                    if (component.IsNamed("Director")) CheckDirector(tree, component, place);
                    if (component.IsNamed("Animator")) CheckBones(tree, object, component, place);
                }
            });
        }
}

}  // namespace packing
