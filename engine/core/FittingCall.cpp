#include "engine/core/FittingCall.h"

#include "engine/core/SceneObject.h"

namespace engine {
namespace {

using Kind = Type::Kind;

// Returns the object itself, its component or the object of the component, whichever is of the wanted type; else null.
Object* PartFor(Object& object, const Type& wanted) {
    if (const Type* type = Type::Find(typeid(object)); type && type->Is(wanted)) return &object;
    if (auto* whole = dynamic_cast<SceneObject*>(&object)) return whole->GetComponent(wanted);
    auto* component = dynamic_cast<Component*>(&object);
    return component && wanted.Is(TypeOf<SceneObject>()) ? &component->sceneObject() : nullptr;
}

// Returns whether the value suits a parameter of this type, and replaces an object by the component that the parameter
// takes. True for types without a description: only the call itself can tell.
bool Fit(Variant& value, const std::type_info& wanted) {
    const Type* type = Type::Find(wanted);
    if (!type || type->kind == Kind::Any || type->kind == Kind::Opaque) return true;
    if (value.isText()) return type->kind == Kind::Text;
    if (value.isNil()) return type->isOpen;
    if (value.isNumber()) return type->kind > Kind::Bool && type->kind <= Kind::Enum;
    if (value.isList()) return type->kind == Kind::List;
    if (std::holds_alternative<bool>(value.value())) return type->kind == Kind::Bool;
    if (auto* shared = std::get_if<Variant::Shared>(&value.value())) {
        const Type* held = Type::Find(*shared->type);
        return held && held->Is(*type);
    }
    auto* reference = std::get_if<Ref<Object>>(&value.value());
    if (!reference) return wanted == typeid(Vec3);
    Object* part = *reference ? PartFor(**reference, *type) : nullptr;
    if (part) value = part;
    return part;
}

const Operation* FindForm(const Type& type, std::string_view name, Variant::List& arguments) {
    const Operation* best = nullptr;
    Variant::List fitted;
    for (const Operation& each : type.operations) {
        if (each.name != name || !each.call || !each.Takes(arguments.size())) continue;
        // An overload with exactly this number of parameters wins over one with default values; of equals, the last one
        // wins.
        if (best && each.parameters.size() > arguments.size() && best->parameters.size() == arguments.size()) continue;
        Variant::List taken = arguments;
        bool fits = true;
        for (size_t i = 0; fits && i < taken.size(); ++i) fits = Fit(taken[i], *each.parameters[i]);
        if (!fits) continue;
        best = &each;
        fitted = std::move(taken);
    }
    if (best) arguments = std::move(fitted);
    return best;
}

bool CallForm(const std::vector<Object*>& any, std::string_view name, Variant::List arguments) {
    for (Object* each : any) {
        const Operation* form = FindForm(Type::Of(*each), name, arguments);
        if (!form) continue;
        form->Call(dynamic_cast<void*>(each), arguments);
        return true;
    }
    return false;
}

}  // namespace

bool CallFitting(const std::vector<Object*>& any, std::string_view operation, const Variant::List& arguments,
                 bool mayLeaveOut) {
    if (CallForm(any, operation, arguments)) return true;
    if (mayLeaveOut && !arguments.empty() && CallForm(any, operation, {})) return true;
    return std::any_of(any.begin(), any.end(),
                       [&](Object* each) { return Call(*each, operation, arguments).has_value(); });
}

}  // namespace engine
