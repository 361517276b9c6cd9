/*
 * Turns the texts stored in cut-scenes into typed values, and uses them to fill a Lua call or to
 * call an operation that was found by name. Lua arguments carry a numeric type that KindOf maps to
 * a kind, while operations take the kind from their registered parameter types; both then go
 * through Parse. A text that can't be converted is an empty value up to that point.
 * PushLuaFunctionArgs turns it into an exception, InvokeMethod into a false result. Nothing is
 * kept between calls.
 */
#include "client/cutscene/ReflectionUtility.h"

#include "engine/core/Log.h"
#include "engine/lua/ScriptCall.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"

namespace client {
namespace {

// The types of arguments in cut-scenes. Existing cut-scenes contain these numbers, so they must not change.
enum ArgumentType : uint8_t { Part = 1, Truth = 3, Letter = 4, FirstNumber = 5, LastNumber = 14, Words = 18 };

// Parses as a 64-bit integer first and then checks the range, so that a number that is too large
// is refused instead of wrapped. For uint8_t, "300" gives an empty value, not 44.
template <class T>
std::optional<Variant> Whole(std::string_view text) {
    const std::optional<int64_t> number = ParseNumber<int64_t>(text);
    return number && std::in_range<T>(*number) ? std::optional<Variant>(T(*number)) : std::nullopt;
}
template <class T>
std::optional<Variant> Any(const std::optional<T>& value) {
    // Tests whether there is a value, not what it is, so a parsed false or 0 is kept.
    return value ? std::optional<Variant>(*value) : std::nullopt;
}

std::optional<Variant> Parse(std::string_view text, Type::Kind kind) {
    switch (kind) {
        case Type::Kind::Bool:
            return Any(ParseBool(Trim(text)));
        case Type::Kind::Int8:
            return Whole<int8_t>(text);
        case Type::Kind::UInt8:
            return Whole<uint8_t>(text);
        case Type::Kind::Int16:
            return Whole<int16_t>(text);
        case Type::Kind::UInt16:
            return Whole<uint16_t>(text);
        case Type::Kind::Int32:
            return Whole<int32_t>(text);
        case Type::Kind::UInt32:
            return Whole<uint32_t>(text);
        case Type::Kind::Int64:
            return Whole<int64_t>(text);
        case Type::Kind::UInt64:
            // Can't go through Whole, because the upper half of this range doesn't fit into
            // int64_t.
            return Any(ParseNumber<uint64_t>(text));
        case Type::Kind::Float:
            return Any(ParseNumber<float>(text));
        case Type::Kind::Double:
            return Any(ParseNumber<double>(text));
        default:
            return std::nullopt;
    }
}

// Returns the kind of an argument type. The values for numbers are in the same order as Type::Kind.
Type::Kind KindOf(uint8_t argumentType) {
    // Types 5 to 14 are shifted onto the kinds from Int8 to Double, so 5 becomes Int8 and 14
    // becomes Double. The check compares only the two ends; the kinds between them must keep their
    // order too.
    static_assert(int(Type::Kind::Int8) + LastNumber - FirstNumber == int(Type::Kind::Double));
    return argumentType == Truth ? Type::Kind::Bool : Type::Kind(int(Type::Kind::Int8) + argumentType - FirstNumber);
}

// Gives the UTF-16 code unit as an integer, so "A" becomes 65 and reaches Lua as a number. Empty
// texts are refused, and so are characters that need two units, such as most emoji.
std::optional<Variant> SingleLetter(const std::string& text) {
    const std::u16string letters = ToUtf16(text);
    return letters.size() == 1 ? std::optional<Variant>(int(letters[0])) : std::nullopt;
}

// Expects a type from 3 to 14. Letters must be taken out first, since KindOf would map 4 to the
// kind before Int8.
std::optional<Variant> PlainArgument(uint8_t type, const std::string& text) {
    return type == ArgumentType::Letter ? SingleLetter(text) : Parse(text, KindOf(type));
}

}  // namespace

bool ReflectionUtility::IsArgument(uint8_t type, const std::string& text) {
    if (type == Part || type == Words) return true;
    // Must agree with PushLuaFunctionArgs, which pushes null for these unknown types and ignores
    // their text.
    return type < Truth || type > LastNumber ? text.empty() : PlainArgument(type, text).has_value();
}

void ReflectionUtility::PushLuaFunctionArgs(ScriptCall& call, uint8_t type, const std::string& text,
                                            Transform* target) {
    // An empty text pushes the target itself. A component that isn't found is pushed as null and
    // isn't an error.
    if (type == Part) return void(call.Push(GetComponentInChildrenWithName(target, text)));
    if (type == Words) return void(call.Push(text));
    if (type < Truth || type > LastNumber) return void(call.Push(nullptr));
    const std::optional<Variant> value = PlainArgument(type, text);
    if (!value) throw BadArgument(fmt::format("\"{}\" is no argument of type {}", text, type));
    // Lua has only one number type, so even 64-bit integers are converted.
    type == Truth ? call.Push(value->As<bool>()) : call.Push(value->As<double>());
}

void ReflectionUtility::PushLuaFunctionArgs(ScriptCall& call, const std::vector<LuaArgsProtocol>& arguments,
                                            Transform* target) {
    for (const LuaArgsProtocol& each : arguments) PushLuaFunctionArgs(call, each.type, each.value, target);
}

Component* ReflectionUtility::GetComponentInChildrenWithName(Transform* node, const std::string& typeName) {
    if (!node || typeName.empty()) return node;
    const Type* type = GetTypeWithinAssembly(typeName);
    if (!type) return nullptr;
    // If several objects have such a component, the first one in the order of the tree is
    // returned.
    for (SceneObject* each : node->sceneObject().Tree())
        if (Component* found = each->GetComponent(*type)) return found;
    return nullptr;
}

Component* ReflectionUtility::GetOrCreateComponentWithName(SceneObject* object, const std::string& typeName) {
    const Type* type = GetTypeWithinAssembly(typeName);
    // The name may belong to any registered class, so classes that aren't components must be
    // refused before one is added.
    if (!object || !type || !type->Is(TypeOf<Component>())) return nullptr;
    Component* found = object->GetComponent(*type);
    return found ? found : &object->AddComponent(*type);
}

bool ReflectionUtility::IsSupportType(const Type& type) {
    // Relies on the kinds from Bool to Double being contiguous. A new kind between them would
    // count as supported here, yet fail in Parse until it gets a case there.
    return (type.kind >= Type::Kind::Bool && type.kind <= Type::Kind::Double) || type.kind == Type::Kind::Text;
}

std::optional<Variant> ReflectionUtility::CanvertSimpleType(const std::string& text, const Type& type) {
    // Must come before the check for empty texts: an empty string is a valid text, but not a
    // number or boolean.
    if (type.kind == Type::Kind::Text) return text;
    if (text.empty()) return std::nullopt;
    std::optional<Variant> value = Parse(text, type.kind);
    if (!value) LogError("无法转换类型 值:{},目标类型:{}", text, type.fullName);
    return value;
}

// ---- finding and calling operations

static bool TakesTexts(const Operation& method) {
    // True for an operation without parameters. Parameter types that the registry doesn't know are
    // refused, which lets InvokeMethod use the result of Type::Find without a check.
    return std::all_of(method.parameters.begin(), method.parameters.end(), [](const std::type_info* parameter) {
        const Type* known = Type::Find(*parameter);
        return known && ReflectionUtility::IsSupportType(*known);
    });
}

std::vector<const Operation*> ReflectionUtility::GetMethodInfos(const Type& type) {
    std::vector<const Operation*> found;
    // The results point into the type's own list, so they are valid only as long as that list
    // doesn't change.
    for (const Operation& each : type.operations)
        if (TakesTexts(each)) found.push_back(&each);
    return found;
}

const Operation* ReflectionUtility::GetValidMethodInfo(const Type& type, const std::string& methodName,
                                                       size_t parameterCount) {
    // Backwards, so that a class's own operations come before those of its base classes.
    for (size_t i = type.operations.size(); i-- > 0;) {
        const Operation& each = type.operations[i];
        // Overloads with equally many parameters aren't told apart by their types; the last one in
        // the list wins.
        if (each.name == methodName && each.parameters.size() == parameterCount && TakesTexts(each)) return &each;
    }
    return nullptr;
}

bool ReflectionUtility::InvokeMethod(Object& target, const std::string& methodName,
                                     const std::vector<std::string>& parameters) {
    // If nothing was found, the null pointer is passed on and the other overload returns false.
    return InvokeMethod(target, GetValidMethodInfo(Type::Of(target), methodName, parameters.size()), parameters);
}

bool ReflectionUtility::InvokeMethod(Object& target, const Operation* method,
                                     const std::vector<std::string>& parameters) {
    if (!method || method->parameters.size() != parameters.size() || !TakesTexts(*method)) return false;
    // All texts are converted before the call, so a bad last argument leaves the target untouched.
    Variant::List values;
    for (size_t i = 0; i < parameters.size(); ++i) {
        std::optional<Variant> value = CanvertSimpleType(parameters[i], *Type::Find(*method->parameters[i]));
        if (!value) return false;
        values.push_back(std::move(*value));
    }
    // The operation receives an untyped pointer, so it needs the address of the whole object. That
    // can differ from the address of its Object part.
    method->Call(dynamic_cast<void*>(&target), values);
    return true;
}

// ---- finding classes and creating objects

std::shared_ptr<void> ReflectionUtility::CreateInstance(const std::string& typeName) {
    const Type* type = GetTypeWithinAssembly(typeName);
    // A shared_ptr<void> can't delete the object by itself, so the type's own destroy function
    // goes with it.
    return type && type->make ? std::shared_ptr<void>(type->make(), type->destroy) : nullptr;
}

bool ReflectionUtility::CheckIsContain(std::string_view text, const std::vector<std::string>& parts, bool whenEmpty) {
    if (parts.empty()) return whenEmpty;
    return std::any_of(parts.begin(), parts.end(),
                       [&](const std::string& part) { return text.find(part) != text.npos; });
}

std::vector<std::string> ReflectionUtility::GetAssemblyAllTypeName(const Type* baseType,
                                                                   const std::vector<std::string>& namespaces) {
    std::vector<std::string> names;
    for (const Type& each : Type::All()) {
        // The full name without the short name at its end, so that a part that occurs only in the
        // class's own name doesn't match.
        const std::string_view space(each.fullName.data(), each.fullName.size() - each.shortName.size());
        // The base type itself is left out. Without a base type, every registered class in these
        // namespaces is listed.
        if (each.isRegistered && CheckIsContain(space, namespaces, true) &&
            (!baseType || (&each != baseType && each.Is(*baseType))))
            names.push_back(each.fullName);
    }
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace client
