// Classes, components and operations by name, with texts for their arguments: what clips store and designers type.
//
//     ReflectionUtility::InvokeMethod(camera, "SetDistance", {"8"});       // true when there is such an operation
//     Component* light = ReflectionUtility::GetComponentInChildrenWithName(&lamp.transform(), "Light");
//
// All of it stands on the registry of types. A name that nobody has is an answer, not an error.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace engine {
class ScriptCall;
}

namespace client {

// An argument for the scripts. `type` is one of the bytes in ReflectionUtility.cpp.
struct LuaArgsProtocol {
    uint8_t type = 0;
    std::string value;
};
BOOST_DESCRIBE_STRUCT(LuaArgsProtocol, (), (type, value))

class ReflectionUtility {
public:
    // Numbers, truth, text, the target or a component of it. A text that is no such value throws BadArgument; what is
    // pushed already goes with the call.
    static void PushLuaFunctionArgs(ScriptCall& call, uint8_t type, const std::string& text, Transform* target);
    static void PushLuaFunctionArgs(ScriptCall& call, const std::vector<LuaArgsProtocol>& arguments,
                                    Transform* target = nullptr);
    // Whether a text can be one of that type; anything but nothing needs a type that is known.
    static bool IsArgument(uint8_t type, const std::string& text);

    static const Type* GetTypeWithinAssembly(const std::string& fullName) { return Type::Find(fullName); }
    // Of a component's class; the node itself for an empty name. Inactive objects count.
    static Component* GetComponentInChildrenWithName(Transform* node, const std::string& typeName);
    // On that very object; added when it has none.
    static Component* GetOrCreateComponentWithName(SceneObject* object, const std::string& typeName);

    static bool IsSupportType(const Type& type);  // can be written as a text
    // None when the text is empty or, with an error in the log, no such value.
    static std::optional<Variant> CanvertSimpleType(const std::string& text, const Type& type);
    // With exactly so many parameters, all of them simple.
    static const Operation* GetValidMethodInfo(const Type& type, const std::string& methodName, size_t parameterCount);
    // With exactly these.
    static const Operation* GetValidMethodInfo(const Type& type, const std::string& methodName,
                                               const std::vector<const Type*>& parameterTypes) {
        return type.FindOperation(methodName, parameterTypes);
    }
    static std::vector<const Operation*> GetMethodInfos(const Type& type);  // that texts can call
    // False when there is none, or a text doesn't fit; nothing is called then.
    static bool InvokeMethod(Object& target, const Operation* method, const std::vector<std::string>& parameters);
    static bool InvokeMethod(Object& target, const std::string& methodName, const std::vector<std::string>& parameters);

    // None for an unknown or abstract class.
    static std::shared_ptr<void> CreateInstance(const std::string& typeName);
    // The full names of all that derive from `baseType`, in order. Without namespaces, those of all.
    static std::vector<std::string> GetAssemblyAllTypeName(const Type* baseType,
                                                           const std::vector<std::string>& namespaces);
    // Whether one of the parts stands in the text.
    static bool CheckIsContain(std::string_view text, const std::vector<std::string>& parts, bool whenEmpty);
};

}  // namespace client
