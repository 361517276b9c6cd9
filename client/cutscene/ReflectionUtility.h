// Finds classes, components and operations by name, and calls operations with arguments that are stored as text. Used
// by cut-scene clips.
//
//     ReflectionUtility::InvokeMethod(camera, "SetDistance", {"8"});       // false if there is no such operation
//     Component* light = ReflectionUtility::GetComponentInChildrenWithName(&lamp.transform(), "Light");
//
// Based on the type registry. Unknown names aren't errors: the functions return null or false.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace engine {
class ScriptCall;
}

namespace client {

// An argument for a Lua function. `type` is one of the values in ReflectionUtility.cpp.
struct LuaArgsProtocol {
    uint8_t type = 0;
    std::string value;
};
BOOST_DESCRIBE_STRUCT(LuaArgsProtocol, (), (type, value))

class ReflectionUtility {
public:
    // Pushes a number, boolean, string, the target, or a component of the target. Throws BadArgument if the text can't
    // be converted; the arguments that have already been pushed are discarded with the call.
    static void PushLuaFunctionArgs(ScriptCall& call, uint8_t type, const std::string& text, Transform* target);
    static void PushLuaFunctionArgs(ScriptCall& call, const std::vector<LuaArgsProtocol>& arguments,
                                    Transform* target = nullptr);
    // Returns whether the text can be converted to this type. Unknown types only accept an empty text.
    static bool IsArgument(uint8_t type, const std::string& text);

    static const Type* GetTypeWithinAssembly(const std::string& fullName) { return Type::Find(fullName); }
    // Searches the node and everything below it, including inactive objects. An empty name returns the node itself.
    static Component* GetComponentInChildrenWithName(Transform* node, const std::string& typeName);
    // Searches only the object itself, and adds the component if it is missing.
    static Component* GetOrCreateComponentWithName(SceneObject* object, const std::string& typeName);

    static bool IsSupportType(const Type& type);  // whether values can be converted from text
    // Converts a text to a value of this type. Returns an empty value if the text is empty or can't be converted. Logs
    // an error only if it can't be converted.
    static std::optional<Variant> CanvertSimpleType(const std::string& text, const Type& type);
    // Finds an operation with this number of parameters, all of which can be converted from text.
    static const Operation* GetValidMethodInfo(const Type& type, const std::string& methodName, size_t parameterCount);
    // Finds an operation with exactly these parameter types.
    static const Operation* GetValidMethodInfo(const Type& type, const std::string& methodName,
                                               const std::vector<const Type*>& parameterTypes) {
        return type.FindOperation(methodName, parameterTypes);
    }
    // Returns the operations whose parameters can all be converted from text.
    static std::vector<const Operation*> GetMethodInfos(const Type& type);
    // Call an operation with arguments given as text. Return false, without calling anything, if the operation doesn't
    // exist or a text can't be converted.
    static bool InvokeMethod(Object& target, const Operation* method, const std::vector<std::string>& parameters);
    static bool InvokeMethod(Object& target, const std::string& methodName, const std::vector<std::string>& parameters);

    // Creates an object of this class. Returns null if the class is unknown or abstract.
    static std::shared_ptr<void> CreateInstance(const std::string& typeName);
    // Returns the sorted full names of all classes that derive from `baseType`. An empty list of namespaces includes
    // all of them.
    static std::vector<std::string> GetAssemblyAllTypeName(const Type* baseType,
                                                           const std::vector<std::string>& namespaces);
    // Returns whether the text contains one of the parts, or `whenEmpty` if there are no parts.
    static bool CheckIsContain(std::string_view text, const std::vector<std::string>& parts, bool whenEmpty);
};

}  // namespace client
