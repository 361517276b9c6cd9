/*
 * Carries out each access in steps: FindType finds the class, GetField or FindOperation finds the
 * member, and Given turns the script's object into an address of the class that the member needs.
 * Classes and members that were found stay in s_ReflectionTypeCache, while a failed lookup is
 * tried again next time, so a class registered later can still be found. Fields and properties
 * share one path and differ only in the warning. Values from scripts pass through ConvertLuaType
 * before they are stored or handed to a function. An unknown name ends in a warning and an empty
 * result, but an unsuitable object or parameter list throws.
 */
#include "client/script/ReflectionInterface.h"

#include "engine/core/Log.h"
#include "engine/lua/ScriptState.h"
#include "engine/lua/ScriptValue.h"

namespace client {
namespace {

// Returns the address of a script's object as a `type`. Returns null for nil, which scripts pass for static members.
void* ObjectAs(const Variant& source, const Type& type) {
    // A null address is right for static members only; the callers don't check that the member is
    // static.
    if (source.isNil()) return nullptr;
    // A script's object comes in one of two forms, a Ref to an engine object or a Shared pointer
    // with its type. For the first, dynamic_cast to void* gives the start of the complete object,
    // which is where Upcast has to begin if the Object part lies elsewhere within it.
    if (auto* object = std::get_if<Ref<Object>>(&source.value()))
        return Type::Of(**object).Upcast(dynamic_cast<void*>(&**object), type);
    // An object whose class isn't registered can't be converted, and falls through to the error
    // below.
    if (auto* shared = std::get_if<Variant::Shared>(&source.value()))
        if (const Type* own = Type::Find(*shared->type)) return own->Upcast(shared->object.get(), type);
    throw WrongType(fmt::format("\"{}\" is no object of class {}", source.ToText(), type.fullName));
}

// Returns the object that a script has passed. If it was destroyed, throws an error that names its class, instead of
// returning null as other functions do.
Variant ValueOf(const ScriptHandle& source, const Type& type) {
    // An empty handle is how nil arrives here; the empty value then becomes a null address in
    // ObjectAs.
    if (!source) return {};
    const script::StackGuard stack(source.home());
    source.Push(stack.state);
    Variant value = script::GetVariant(stack.state, -1);
    // Called only for the error that it throws; its result isn't used. The handle wasn't empty, so
    // a nil value here means that the object is gone.
    if (value.isNil()) script::GetTarget(stack.state, -1, type);
    return value;
}

// A value passed by a script, kept alive while it is used, and its address as an object of `type`.
struct Given {
    // Has to be declared before `object`, since members are initialized in this order and the
    // address is taken from the value.
    Variant value;
    void* object;
    Given(const ScriptHandle& source, const Type& type) : value(ValueOf(source, type)), object(ObjectAs(value, type)) {}
};

void Warn(const char* warning, const std::string& name) {
    LogWarning("{}{}", warning, name);
}

}  // namespace

ReflectionInterface::ReflectionTypeCache* ReflectionInterface::FindType(const std::string& typeName) {
    if (auto known = s_ReflectionTypeCache.find(typeName); known != s_ReflectionTypeCache.end()) return &known->second;
    // Callers keep the returned pointer while they work. It stays valid when other classes are
    // added, since a std::map doesn't move its elements.
    if (const Type* type = Type::Find(typeName)) return &(s_ReflectionTypeCache[typeName] = {type, {}, {}});
    Warn("Unable to FindType - type is null ", typeName);
    return nullptr;
}

const Field* ReflectionInterface::GetField(const std::string& typeName, const std::string& name, int flags,
                                           const char* warning) {
    ReflectionTypeCache* cache = FindType(typeName);
    if (!cache) return nullptr;
    // The flags aren't compared here; they count only in the lookup that first finds the name.
    if (auto known = cache->m_CacheFieldInfo.find(name); known != cache->m_CacheFieldInfo.end()) return known->second;
    const Field* field = cache->type->FindField(name, flags);
    field ? void(cache->m_CacheFieldInfo[name] = field) : Warn(warning, name);
    return field;
}

constexpr const char* noField = "Unable to GetField - field is null ";
constexpr const char* noProperty = "Unable to GetProperty - property is null ";
constexpr const char* noMethod = "Unable to GetMethod - methodInfo is null ";

static Variant Read(const Field* field, const ScriptHandle& source) {
    // The object is converted to the class that declares the field, which may be a base of the
    // class that the script named. The temporary Given lives until the whole expression ends, so
    // the object can't vanish during Get.
    return field ? field->Get(Given(source, *field->declaredBy).object) : Variant();
}

Variant ReflectionInterface::GetFieldValue(const std::string& typeName, const std::string& name, int flags,
                                           const ScriptHandle& source) {
    return Read(GetField(typeName, name, flags, noField), source);
}
Variant ReflectionInterface::GetPropertyValue(const std::string& typeName, const std::string& name, int flags,
                                              const ScriptHandle& source) {
    return Read(GetField(typeName, name, flags, noProperty), source);
}

// If the field isn't found, the value is dropped after the warning, and nothing is converted.
void ReflectionInterface::SetFieldValue(const std::string& typeName, const std::string& name, int flags,
                                        const ScriptHandle& source, const Variant& value,
                                        const std::string& inputType) {
    if (const Field* field = GetField(typeName, name, flags, noField))
        field->Set(Given(source, *field->declaredBy).object, ConvertLuaType(inputType, value));
}
void ReflectionInterface::SetPropertyValue(const std::string& typeName, const std::string& name, int flags,
                                           const ScriptHandle& source, const Variant& value,
                                           const std::string& inputType) {
    if (const Field* field = GetField(typeName, name, flags, noProperty))
        field->Set(Given(source, *field->declaredBy).object, ConvertLuaType(inputType, value));
}

// Converts a number to the named integer type, since scripts pass every number as a double. Returns other values as
// they are.
Variant ReflectionInterface::ConvertLuaType(const std::string& typeName, const Variant& value) {
    // The names are those of C#, so "byte" is unsigned and "long" has 64 bits on every platform.
    // With "int", the double 100.0 becomes the int32_t 100. Names that aren't listed, such as
    // "string" or an empty one, leave the value alone.
    static const std::map<std::string, Variant (*)(const Variant&)> integers{
        {"sbyte", [](const Variant& v) -> Variant { return v.As<int8_t>(); }},
        {"byte", [](const Variant& v) -> Variant { return v.As<uint8_t>(); }},
        {"short", [](const Variant& v) -> Variant { return v.As<int16_t>(); }},
        {"ushort", [](const Variant& v) -> Variant { return v.As<uint16_t>(); }},
        {"int", [](const Variant& v) -> Variant { return v.As<int32_t>(); }},
        {"uint", [](const Variant& v) -> Variant { return v.As<uint32_t>(); }},
        {"long", [](const Variant& v) -> Variant { return v.As<int64_t>(); }},
        {"ulong", [](const Variant& v) -> Variant { return v.As<uint64_t>(); }}};
    auto integer = integers.find(typeName);
    return integer == integers.end() ? value : integer->second(value);
}

Variant ReflectionInterface::Call(const Type& type, const Operation& method, const ScriptHandle& source,
                                  const Variant::List& pairs) {
    // Tested before anything is converted or called, so a list with a missing value has no effect.
    if (pairs.size() % 2) throw BadArgument("the parameters have to be pairs of type name and value");
    Variant::List arguments;
    // {"int", 1, "string", "test"} becomes the two arguments 1 and "test", with the 1 as an
    // int32_t.
    for (size_t i = 0; i < pairs.size(); i += 2)
        arguments.push_back(ConvertLuaType(pairs[i].As<std::string>(), pairs[i + 1]));
    // Unlike a field's, the object is converted to the class in which the function was looked up,
    // not to the one that declares it.
    return method.Call(Given(source, type).object, arguments);
}

Variant ReflectionInterface::InvokeMethod(const std::string& typeName, const std::string& name, int flags,
                                          const ScriptHandle& source, const Arguments& parameterArray) {
    ReflectionTypeCache* cache = FindType(typeName);
    if (!cache) return {};
    // A reference to the cache's own entry, which is created as null. A function found below is
    // thereby stored at once; if none is found, the entry stays null and the next call searches
    // again.
    const Operation*& method = cache->m_CacheMethodInfo[name];
    if (!method) method = cache->type->FindOperation(name, flags);
    if (!method) return Warn(noMethod, name), Variant();
    // A script may pass nil instead of a list for a function without parameters.
    return Call(*cache->type, *method, source, parameterArray.value_or(Variant::List()));
}

Variant ReflectionInterface::InvokeOverloadMethod(const std::string& typeName, const std::string& name,
                                                  const ScriptHandle& source, const Arguments& parameterArray) {
    // Without a list there are no types to select by, so nil is an error here, unlike in
    // InvokeMethod. An empty list selects the function without parameters.
    if (!parameterArray) throw BadArgument("the parameters are missing");
    ReflectionTypeCache* cache = FindType(typeName);
    if (!cache) return {};
    std::vector<const Type*> wanted;
    // Only the even places are read, which hold the type names: {"int", 1, "string", "a"} asks for
    // a function of an int and a string.
    for (size_t i = 0; i < parameterArray->size(); i += 2)
        wanted.push_back(Type::Find((*parameterArray)[i].As<std::string>()));
    // The result isn't cached, because the cache is keyed by name alone and would mix up the
    // overloads.
    if (const Operation* method = cache->type->FindOperation(name, wanted))
        return Call(*cache->type, *method, source, *parameterArray);
    Warn(noMethod, name);
    return {};
}

// ---- self-test

int ReflectionInterface::PrivateStatieMethod_1() {
    LogWarning("[Plinth] [ReflectionInterface] Call PrivateStatieMethod_1()");
    return 0;
}
// The script in UnitTest puts this name together from "PrivateStatie" and "Method_2", so renaming
// the function on one side only shows up when the test runs.
std::string ReflectionInterface::PrivateStatieMethod_2(int x, const std::string& y) {
    LogWarning("[Plinth] [ReflectionInterface] Call PrivateStatieMethod_2({},{})", x, y);
    return "OK";
}
int PrivateReflectionTestObject::PrivateMethod_1() {
    LogWarning("[Plinth] [PrivateReflectionTestObject] Call PrivateMethod_1()");
    return 0;
}
std::string PrivateReflectionTestObject::PrivateMethod_2(int x, const std::string& y) {
    LogWarning("[Plinth] [PrivateReflectionTestObject] Call PrivateMethod_2({},{})", x, y);
    return "OK";
}

// Runs the same steps on static members and on an object, which the script gets by calling a
// private function. The flags add up to 32 + 8 = 40 for static and 32 + 4 = 36 for instance
// members. The loop runs twice so that the second pass shows what the first one wrote, 100 or 200.
// The members are static or belong to a static object, so a repeated test begins with those values
// instead of 0.
void ReflectionInterface::UnitTest() {
    ScriptState::current().Run(R"lua(
        local R = Lua.ReflectionInterface
        local Instance, Static, NonPublic = 4, 8, 32
        local function Show(...) LogScriptError(table.concat({...}, " ")) end
        local function Try(class, prefix, kind, object, value)
            Show(R.InvokeMethod(class, prefix .. "Method_1", NonPublic + kind, object, nil))
            Show(R.InvokeMethod(class, prefix .. "Method_2", NonPublic + kind, object, {"int", 1, "string", "test"}))
            local fields = kind == Static and "s_Private" or "m_Private"
            for _ = 1, 2 do
                Show(R.GetFieldValue(class, fields .. "Field", NonPublic + kind, object))
                Show(R.GetPropertyValue(class, fields .. "Property", NonPublic + kind, object))
                R.SetFieldValue(class, fields .. "Field", NonPublic + kind, object, value, "int")
                R.SetPropertyValue(class, fields .. "Property", NonPublic + kind, object, value, "int")
            end
        end
        Try("Lua.ReflectionInterface", "PrivateStatie", Static, nil, 100)
        local object = R.InvokeMethod("Lua.ReflectionInterface", "PrivateReflectionTestObject", NonPublic + Static, nil, nil)
        Try("Lua.PrivateReflectionTestObject", "Private", Instance, object, 200)
    )lua",
                               "ReflectionInterface.UnitTest");
}

}  // namespace client
