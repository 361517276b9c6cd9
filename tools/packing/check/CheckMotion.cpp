// Checks names in animators: parameters, states, and the objects, bones and fields that their clips animate.
#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorController.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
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
            second.Fail(fmt::format("the controller has no parameter \"{}\",", text));
        const bool isState = field == "initial" || (field == "to" && owner.Is(TypeOf<AnimatorTransition>()));
        if (isState && !states.contains(text) && !states.contains(text.substr(text.rfind('.') + 1)))
            second.Fail(fmt::format("the controller has no state \"{}\",", text));
    }).Named(nullptr);
}

// Warns if a clip calls a function that no component class has. Any class may have it, since all components on the
// animator's object receive the call.
void CheckCalls(const PackedAsset& clip, const std::string& place) {
    JsonReader in(AsText(clip.bytes), place);
    FieldCheck(in, [&](const Type& owner, std::string_view field, std::string_view function) {
        if (field != "function" || !owner.Is(TypeOf<AnimationEvent>())) return;
        if (std::ranges::none_of(Type::All(), [&](const Type& each) { return each.FindOperation(function); }))
            LogWarning("{}: the clip calls \"{}\", which no component has, at line {}", place, function,
                       LineOf(AsText(clip.bytes), function));
    }).Named(nullptr);
}

// ---- what the clips of one animator move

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

// Checks what a clip animates besides bones: {"path": "Sky/Rain", "component": "ParticleSystem", "field": "rate"}.
void CheckMovedFields(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                      const json::value& clip, const SourceObject& object, const std::string& name,
                      const std::string& place) {
    const json::value* fields = clip.as_object().begin()->value().as_object().if_contains("fields");
    if (!fields) return;
    for (const json::value& each : fields->as_array()) {
        const auto text = [&](const char* member) {
            const json::value* found = each.as_object().if_contains(member);
            return found ? std::string(found->as_string()) : std::string();
        };
        const std::string path = text("path"), component = text("component"), field = text("field");
        const SourceObject* at = Below(object, path);
        const Type* type = Type::Find(component);
        // a class of the game's own program, whose fields aren't known here
        if (ownComponents.contains(component)) continue;
        if (!component.empty() && !type && !Stands(bundles, HasObjects, QuoteJson(component)))
            LogWarning("{}: the clip {} animates a {}, which is not a component", place, name, component);
        else if (!at && Stands(bundles, HasObjects, QuoteJson(path.substr(path.rfind('/') + 1))))
            continue;  // a script may attach the object
        else if (!at)
            LogWarning("{}: the clip {} animates \"{}\", which {} doesn't have", place, name, path, object.name);
        else if (type && !at->MayHave(*type))
            LogWarning("{}: the clip {} animates a {} at \"{}\", which has none", place, name, component, path);
        else if (type && !type->Is(TypeOf<Animator>()) && !type->FindField(field.substr(0, field.find('.'))))
            LogWarning("{}: the clip {} animates \"{}\", which {} doesn't have", place, name, field, type->fullName);
    }
}

// Checks that the object has the bones and fields that its animator's clips animate, and the bones to which a layer is
// limited. Missing bones are only warnings, since models with different skeletons may share clips.
void CheckBones(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                const SourceTree& tree, const SourceObject& object, const SourceComponent& animator,
                const std::string& place) {
    const ContentIndex::Found controller = tree.FindAsset(animator, "controller", "data");
    if (!controller || !controller.asset->type.ends_with("AnimatorController")) return;
    Names clips;
    JsonReader in(AsText(controller.asset->bytes), controller.asset->file);
    FieldCheck(in, nullptr, [&](const Type& owner, std::string_view field, JsonReader value) {
        if (field == "clip" && value.Peek() == JsonReader::Kind::Text) clips.emplace(value.ReadText());
        if (field != "mask" || !owner.Is(TypeOf<AnimatorLayer>())) return;
        for (value.BeginList(); value.NextItem();)
            if (const std::string bone(value.ReadText()); !Below(object, bone))
                LogWarning("{}: a layer of the animator moves only \"{}\", which {} doesn't have", place, bone,
                           object.name);
    }).Named(nullptr);
    for (const std::string& name : clips) {
        const ContentIndex::Found clip = tree.index().Find(*controller.bundle, name, "data");
        if (!clip) continue;
        JsonReader motion(AsText(clip.asset->bytes), clip.asset->file);
        FieldCheck(motion, [&](const Type& owner, std::string_view field, std::string_view path) {
            if (field == "path" && owner.Is(TypeOf<BoneMotion>()) && !Below(object, path))
                LogWarning("{}: the clip {} animates \"{}\", which {} doesn't have", place, name, path, object.name);
        }).Named(nullptr);
        CheckMovedFields(bundles, ownComponents, tree.index().Document(*clip.asset), object, name, place);
    }
}

bool Concerns(const PackedAsset& asset) {
    return HasObjects(asset) && AsText(asset.bytes).find("Animator\"") != std::string_view::npos;
}

}  // namespace

void CheckMotion(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    ContentIndex index(bundles);
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        const std::string place = PlaceOf(bundle, asset);
        if (asset.type.ends_with("AnimatorController")) CheckController(asset, place);
        // The functions of the game's own components aren't known here.
        if (asset.type.ends_with("AnimationClip") && ownComponents.empty()) CheckCalls(asset, place);
        if (!Concerns(asset)) return;
        SourceTree tree(index, bundle, asset);
        tree.ForEach([&](SourceObject& object) {
            for (const SourceComponent& component : object.components)
                // Components that a template has added are checked in the template's own file.
                if (component.isWritable() && component.IsNamed("Animator"))
                    CheckBones(bundles, ownComponents, tree, object, component, place);
        });
    });
}

}  // namespace packing
