// Classes by the names that people type.
//
//     const Type* type = ReflectionUtility::GetTypeWithinAssembly("Framework.ChatInterface");
//     auto cameras = ReflectionUtility::GetAssemblyAllTypeName("ImmediateDrawer", {"R4OSupport"});
#pragma once

#include "client/Common.h"
#include "engine/core/Type.h"

namespace client::ReflectionDebugger {

class ReflectionUtility {
public:
    // By its full name, or by its own behind any namespace. None when there is no such class.
    static const Type* GetTypeWithinAssembly(const std::string& typeName);
    // Made by its default constructor. Throws for a class that has none.
    static Variant CreateInstance(const std::string& typeName);
    // Sorted names of the classes below `baseType` (none: of all), in namespaces that contain one of the texts.
    static std::vector<std::string> GetAssemblyAllTypeName(const std::string& baseType,
                                                           const std::vector<std::string>& includeNamespaceNames);
    static bool CheckIsContain(const std::string& checkValue, const std::vector<std::string>& containList,
                               bool defaultValue);

    BOOST_DESCRIBE_CLASS(ReflectionUtility, (), (CreateInstance, GetAssemblyAllTypeName, CheckIsContain), (), ())
};

}  // namespace client::ReflectionDebugger
