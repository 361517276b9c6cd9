// Objects that components of templates and scenes name, and what saved events ask of them.
#include "engine/core/Errors.h"
#include "engine/core/SavedEvent.h"
#include "engine/core/Transform.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/FieldCheck.h"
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

// SavedEvent, and those of controls.
bool IsEvent(const Type& type) {
    return type.kind == Type::Kind::Class && std::ranges::any_of(type.savedFields(), [](const FieldPlace& field) {
               return field.type->kind == Type::Kind::List && field.type->element == &TypeOf<SavedCall>();
           });
}

class ReferenceCheck {
public:
    ReferenceCheck(const SourceTree& tree, std::string_view text, const std::string& place)
        : tree_(tree), text_(text), place_(place) {}

    void Check(SourceObject& object, const SourceComponent& component, const FieldPlace& field) {
        const json::value* value = component.FindOwn(field.name);  // a template's: its own file is checked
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
    }

private:
    void CheckCalls(SourceObject& object, const SourceComponent& component, const FieldPlace& field,
                    const json::value& event) {
        const json::value* calls = event.is_object() ? event.get_object().if_contains("calls") : nullptr;
        if (!calls || !calls->is_array()) return;
        for (const json::value& call : calls->get_array()) {
            const json::value* target = call.as_object().if_contains("target");
            const json::value* operation = call.as_object().if_contains("operation");
            const SourceObject* found = target ? tree_.Resolve(object, component, field.name, *target) : nullptr;
            if (found && operation && operation->is_string() && !CanDo(*found, operation->get_string()))
                Fail(operation->get_string(),
                     fmt::format("no operation \"{}\" at \"{}\"", std::string_view(operation->get_string()),
                                 found->name),
                     component, field);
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
};

}  // namespace

void CheckReferences(const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            if (!HasObjects(asset)) continue;
            const std::string place = PlaceOf(bundle, asset);
            SourceTree tree(index, bundle, asset);
            if (!tree.isWhole()) continue;
            ReferenceCheck check(tree, AsText(asset.bytes), place);
            tree.ForEach([&](SourceObject& object) {
                for (const SourceComponent& component : object.components) {
                    const Type* type = Type::Find(component.type);
                    if (!type) continue;
                    for (const FieldPlace& field : type->savedFields()) check.Check(object, component, field);
                }
            });
        }
}

}  // namespace packing
