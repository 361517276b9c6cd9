// Checks the objects that components refer to, and the operations that saved events call on them.
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/SavedEvent.h"
#include "engine/core/Transform.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/KnownThings.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

bool CanDo(const SourceObject& object, std::string_view operation) {
    if (!object.isKnown()) return true;
    const auto knows = [&](const Type& type) { return type.FindOperation(operation) != nullptr; };
    return knows(TypeOf<SceneObject>()) || knows(TypeOf<Transform>()) ||
           std::ranges::any_of(object.components,
                               [&](const SourceComponent& each) { return knows(*Type::Find(each.type)); });
}

std::string TextOf(const json::value& object, const char* member) {
    const json::value* found = object.as_object().if_contains(member);
    return found && found->is_string() ? std::string(found->get_string()) : std::string();
}

// Returns whether any registered class has the operation: a script may add such a component.
bool CanAnybody(std::string_view operation) {
    return std::ranges::any_of(Type::All(), [&](const Type& each) { return each.FindOperation(operation); });
}

// Returns whether the type is a SavedEvent or an event of a UI control.
bool IsEvent(const Type& type) {
    return type.kind == Type::Kind::Class && std::ranges::any_of(type.savedFields(), [](const FieldPlace& field) {
               return field.type->kind == Type::Kind::List && field.type->element == &TypeOf<SavedCall>();
           });
}

class ReferenceCheck {
public:
    ReferenceCheck(const SourceTree& tree, std::string_view text, const std::string& place, const KnownThings& known,
                   bool hasOwnComponents)
        : tree_(tree), text_(text), place_(place), known_(known), hasOwnComponents_(hasOwnComponents) {}

    void Check(SourceObject& object, const SourceComponent& component, const FieldPlace& field) {
        // members from a template are checked in its own file
        const json::value* value = component.FindOwn(field.name);
        if (!value) return;
        const std::string written = WriteJson(*value);
        JsonReader in(written, place_);
        FieldCheck(in, [&](const Type& reference, std::string_view name) {
            const bool isObject = reference.kind == Type::Kind::Reference && !FieldCheck::HoldsAssets(reference);
            if (!isObject || name.empty() || name.starts_with('@')) return;
            const SourceObject* found = tree_.Resolve(object, component, field.name, json::string(name));
            const Type* wanted = Type::Find(*reference.target);
            if (!found || (wanted && !found->MayHave(*wanted)))
                Fail(name, fmt::format("no {} at \"{}\"", wanted ? wanted->shortName : "object", name), component,
                     field);
        }).Value(field.type);
        if (IsEvent(*field.type)) CheckCalls(object, component, field, *value);
        if (component.Is("HUDComponent") || component.Is("HUD3DComponent")) CheckParts(object, component, field);
    }

private:
    void CheckCalls(SourceObject& object, const SourceComponent& component, const FieldPlace& field,
                    const json::value& event) {
        const json::value* calls = event.is_object() ? event.get_object().if_contains("calls") : nullptr;
        if (!calls || !calls->is_array()) return;
        for (const json::value& call : calls->get_array()) {
            const std::string operation = TextOf(call, "operation"), argument = TextOf(call, "argument");
            if (operation == "CallLuaFunction")
                known_.Need(KnownThings::ofScripts, argument, [&](const std::string& what) {
                    throw FormatError(fmt::format("{}: {}, at line {}", place_, what, LineOf(text_, argument)));
                });
            const json::value* target = call.as_object().if_contains("target");
            const SourceObject* found = target ? tree_.Resolve(object, component, field.name, *target) : nullptr;
            if (!found || operation.empty() || CanDo(*found, operation)) continue;
            const std::string what = fmt::format("no operation \"{}\" at \"{}\"", operation, found->name);
            if (!hasOwnComponents_ && !CanAnybody(operation)) Fail(operation, what, component, field);
            LogWarning("{}: a {} finds {}, at line {}", place_, component.type, what, LineOf(text_, operation));
        }
    }
    // Refuses an overhead display with two parts of the same name, since it finds its parts by name. A part without a
    // name has that of its object.
    void CheckParts(SourceObject& object, const SourceComponent& sign, const FieldPlace& field) {
        if (field.name != "transforms") return;
        std::set<std::string> names;
        for (const json::value& part : sign.Find(field.name)->as_array()) {
            const json::value* own = part.as_object().if_contains("comp");
            const SourceObject* found = own ? tree_.Resolve(object, sign, field.name, *own) : nullptr;
            const std::string said = TextOf(part, "name"), name = said.empty() && found ? found->name : said;
            if (!name.empty() && !names.insert(name).second)
                Fail(name, fmt::format("two parts \"{}\"", name), sign, field);
        }
    }
    [[noreturn]] void Fail(std::string_view name, const std::string& what, const SourceComponent& component,
                           const FieldPlace& field) const {
        throw FormatError(fmt::format("{}: the \"{}\" of a {} finds {}, at line {}", place_, field.name, component.type,
                                      what, LineOf(text_, name)));
    }

    const SourceTree& tree_;
    const std::string_view text_;
    const std::string& place_;
    const KnownThings& known_;
    const bool hasOwnComponents_;  // the game has component classes of its own, whose operations aren't known here
};

}  // namespace

void CheckReferences(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents,
                     const KnownThings& known) {
    ContentIndex index(bundles);
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        if (!HasObjects(asset)) return;
        const std::string place = PlaceOf(bundle, asset);
        SourceTree tree(index, bundle, asset);
        if (!tree.isWhole()) return;
        ReferenceCheck check(tree, AsText(asset.bytes), place, known, !ownComponents.empty());
        tree.ForEach([&](SourceObject& object) {
            for (const SourceComponent& component : object.components) {
                const Type* type = Type::Find(component.type);
                if (!type) continue;
                for (const FieldPlace& field : type->savedFields()) check.Check(object, component, field);
            }
        });
    });
}

}  // namespace packing
