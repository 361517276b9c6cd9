/*
 * Looks up types by name, creates instances of them and lists the classes derived from a base.
 * Creating and listing use the same lookup, so both accept a name with or without its namespace.
 */
#include "client/debug/reflection/ReflectionUtility.h"

#include "engine/core/Errors.h"

namespace client::ReflectionDebugger {

const Type* ReflectionUtility::GetTypeWithinAssembly(const std::string& typeName) {
    // The full name is tried first, then the part after the last dot, such as "ChatInterface".
    if (const Type* type = Type::Find(typeName)) return type;
    const size_t dot = typeName.rfind('.');
    return dot == typeName.npos ? nullptr : Type::Find(typeName.substr(dot + 1));
}

Variant ReflectionUtility::CreateInstance(const std::string& typeName) {
    const Type* type = GetTypeWithinAssembly(typeName);
    if (!type || !type->make) throw KeyNotFound(fmt::format("\"{}\" is unknown or can't be created", typeName));
    // The type's own destroy function travels with the pointer, since a void pointer can't be
    // deleted by itself.
    return Variant(Variant::Shared{std::shared_ptr<void>(type->make(), type->destroy), type->info});
}

bool ReflectionUtility::CheckIsContain(const std::string& checkValue, const std::vector<std::string>& containList,
                                       bool defaultValue) {
    // An empty list means no filter, so the caller decides the result.
    if (containList.empty()) return defaultValue;
    return std::any_of(containList.begin(), containList.end(),
                       [&](const std::string& each) { return checkValue.find(each) != checkValue.npos; });
}

std::vector<std::string> ReflectionUtility::GetAssemblyAllTypeName(
    const std::string& baseType, const std::vector<std::string>& includeNamespaceNames) {
    const Type* base = baseType.empty() ? nullptr : GetTypeWithinAssembly(baseType);
    std::vector<std::string> names;
    for (const Type& type : Type::All()) {
        if (!type.isRegistered || (base && (&type == base || !type.Is(*base)))) continue;
        // Cutting the short name's 13 characters off "Framework.ChatInterface" leaves
        // "Framework.".
        const std::string space = type.fullName.substr(0, type.fullName.size() - type.shortName.size());
        if (CheckIsContain(space, includeNamespaceNames, true)) names.push_back(type.fullName);
    }
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace client::ReflectionDebugger
