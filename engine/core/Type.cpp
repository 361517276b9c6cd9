#include "engine/core/Type.h"

#include <boost/core/demangle.hpp>

#include "engine/core/Errors.h"

namespace engine {
namespace {

struct Registry {
    std::vector<std::unique_ptr<Type>> all;
    std::unordered_map<std::string_view, Type*> byName;
};

Registry& registry() {
    static Registry* registry = new Registry;
    return *registry;
}

}  // namespace

bool Type::Is(const Type& other) const {
    return this == &other || std::any_of(bases.begin(), bases.end(), [&](const Type* base) { return base->Is(other); });
}

const std::function<void(Component&)>* Type::FindPlainOperation(const std::string& name) const {
    if (auto found = plainOperations.find(name); found != plainOperations.end()) return &found->second;
    for (const Type* base : bases)
        if (auto* found = base->FindPlainOperation(name)) return found;
    return nullptr;
}

const Type* Type::Find(std::string_view name) {
    auto found = registry().byName.find(name);
    return found == registry().byName.end() ? nullptr : found->second;
}

const std::vector<std::unique_ptr<Type>>& Type::All() { return registry().all; }

Type& Type::Add(std::string fullName, const std::type_info& info) {
    if (Find(fullName)) throw DuplicateKey(fmt::format("two types are registered as \"{}\"", fullName));
    Type& type = *registry().all.emplace_back(std::make_unique<Type>());
    type.fullName = std::move(fullName);
    type.shortName = type.fullName.substr(type.fullName.rfind('.') + 1);
    type.info = &info;
    registry().byName.emplace(type.fullName, &type);
    registry().byName.emplace(type.shortName, &type);  // the first of two equal short names keeps it
    return type;
}

void Type::ThrowUnregistered(const std::type_info& info) {
    throw InvalidOperation(fmt::format("{} is not registered; add Register<...>() to its subsystem's types",
                                       boost::core::demangle(info.name())));
}

}  // namespace engine
