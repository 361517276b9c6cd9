// Finds classes by the names that users type.
//
//     const Type* type = ReflectionUtility::GetTypeWithinAssembly("Framework.ChatInterface");
//     auto cameras = ReflectionUtility::GetAssemblyAllTypeName("ImmediateDrawer", {"R4OSupport"});
#pragma once

#include "client/Common.h"
#include "engine/core/Type.h"

namespace client::ReflectionDebugger {

class ReflectionUtility {
public:
    // Accepts the full name, or the class's own name after any namespace. Returns null if there is no such class.
    static const Type* GetTypeWithinAssembly(const std::string& typeName);
    // Calls the default constructor. Throws if the class has none.
    static Variant CreateInstance(const std::string& typeName);
    // Returns the sorted names of all classes derived from `baseType` (or of all classes, if that is empty) in
    // namespaces that contain one of the given texts.
    static std::vector<std::string> GetAssemblyAllTypeName(const std::string& baseType,
                                                           const std::vector<std::string>& includeNamespaceNames);
    static bool CheckIsContain(const std::string& checkValue, const std::vector<std::string>& containList,
                               bool defaultValue);

    BOOST_DESCRIBE_CLASS(ReflectionUtility, (), (CreateInstance, GetAssemblyAllTypeName, CheckIsContain), (), ())
};

}  // namespace client::ReflectionDebugger
