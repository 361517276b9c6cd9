// Accesses members of any registered class by name, including those that aren't bound for scripts. For hotfixes and
// diagnosis.
//
//     Lua.ReflectionInterface.SetFieldValue("Lua.LuaManager", "dumpStack", 8 + 16, nil, false, "")
//     Lua.ReflectionInterface.InvokeMethod("Lua.LuaHelper", "LShift", 8 + 16, nil, {"int", 1, "int", 33})     --> 2
//
// The flags are those of `Lookup`. If a member isn't found, logs a warning and returns nil.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"
#include "engine/lua/ScriptHandle.h"

namespace client {
using namespace engine;

class PrivateReflectionTestObject {
    int m_PrivateField = 0, m_PrivateProperty = 0;
    int PrivateMethod_1();
    std::string PrivateMethod_2(int x, const std::string& y);
    BOOST_DESCRIBE_CLASS(PrivateReflectionTestObject, (), (), (),
                         (m_PrivateField, m_PrivateProperty, PrivateMethod_1, PrivateMethod_2))
};

class ReflectionInterface {
public:
    using Arguments = std::optional<Variant::List>;  // type name, value, type name, value ...

    static Variant GetFieldValue(const std::string& typeName, const std::string& fieldName, int bindingFlags,
                                 const ScriptHandle& sourceObject);
    // Sets a field. The value is first converted to `inputType`, unless that is empty.
    static void SetFieldValue(const std::string& typeName, const std::string& fieldName, int bindingFlags,
                              const ScriptHandle& sourceObject, const Variant& inputValue,
                              const std::string& inputType);
    static Variant GetPropertyValue(const std::string& typeName, const std::string& propertyName, int bindingFlags,
                                    const ScriptHandle& sourceObject);
    static void SetPropertyValue(const std::string& typeName, const std::string& propertyName, int bindingFlags,
                                 const ScriptHandle& sourceObject, const Variant& inputValue,
                                 const std::string& inputType);
    static Variant InvokeMethod(const std::string& typeName, const std::string& methodName, int bindingFlags,
                                const ScriptHandle& sourceObject, const Arguments& parameterArray);
    // Selects among overloaded public functions by the given argument types.
    static Variant InvokeOverloadMethod(const std::string& typeName, const std::string& methodName,
                                        const ScriptHandle& sourceObject, const Arguments& parameterArray);

    // Lets a script read, write and call the members below, and logs the results.
    static void UnitTest();

private:
    struct ReflectionTypeCache {
        const Type* type;
        // The members that were found so far, by name. A later lookup of the same name returns the same member,
        // whatever its flags.
        std::map<std::string, const Field*, std::less<>> m_CacheFieldInfo;
        std::map<std::string, const Operation*, std::less<>> m_CacheMethodInfo;
    };
    static ReflectionTypeCache* FindType(const std::string& typeName);
    static const Field* GetField(const std::string& typeName, const std::string& name, int flags, const char* warning);
    static Variant ConvertLuaType(const std::string& typeName, const Variant& value);
    static Variant Call(const Type& type, const Operation& method, const ScriptHandle& sourceObject,
                        const Variant::List& pairs);

    static inline std::map<std::string, ReflectionTypeCache> s_ReflectionTypeCache;

    // Used by the self-test.
    static inline std::shared_ptr<PrivateReflectionTestObject> s_PrivateReflectionTestObject =
        std::make_shared<PrivateReflectionTestObject>();
    static inline int s_PrivateField = 0, s_PrivateProperty = 0;
    static std::shared_ptr<client::PrivateReflectionTestObject> PrivateReflectionTestObject() {
        return s_PrivateReflectionTestObject;
    }
    static int PrivateStatieMethod_1();
    static std::string PrivateStatieMethod_2(int x, const std::string& y);

    BOOST_DESCRIBE_CLASS(
        ReflectionInterface, (),
        (GetFieldValue, SetFieldValue, GetPropertyValue, SetPropertyValue, InvokeMethod, InvokeOverloadMethod), (),
        (s_PrivateField, s_PrivateProperty, PrivateReflectionTestObject, PrivateStatieMethod_1, PrivateStatieMethod_2))
};

// Holds a script table so that an inspector can display it.
class LuaBriskDebugger : public Component {
public:
    void SetTable(const ScriptTable& table) { _luaRefTable = table; }
    BOOST_DESCRIBE_CLASS(LuaBriskDebugger, (Component), (SetTable), (), ())

private:
    ScriptTable _luaRefTable;
};

}  // namespace client
