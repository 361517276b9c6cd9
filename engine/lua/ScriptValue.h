// How values are passed between C++ and scripts. Hand-written script functions use this, too:
//
//     int SendGift(lua_State* state) {
//         auto handle = script::Get<int64_t>(state, 1);    // throws if the argument is of another type
//         script::Push(state, GiftFor(handle));
//         return 1;
//     }
//
// | C++                                              | script                                                      |
// |--------------------------------------------------|-------------------------------------------------------------|
// | bool, numbers, enumerations                      | boolean, number; fractions truncate, integers keep low bits |
// | 64-bit integers                                  | values of their own, made by Int64(x) and UInt64(x)         |
// | texts                                            | string; nil is an empty text                                |
// | Vec2, Vec3, Vec4, Quat, Color                    | Vector2 ... Color: tables with x, y, z                      |
// | T*, Ref, Strong, shared_ptr, counted pointers    | the object, as the same userdata each time; nil for null    |
// | other described classes by value                 | an object that holds a copy                                 |
// | lists and maps                                   | a table; fields of objects: the C++ one (ScriptLists.h)     |
// | std::optional                                    | the value or nil                                            |
// | Delegate, std::function                          | a function, or Callback(function, self)                     |
// | ScriptFunction, ScriptTable                      | themselves                                                  |
// | Variant                                          | anything; tables other than vectors arrive as ScriptTable   |
//
// A type gets rules of its own by a specialization of `script::Value`.
#pragma once

#include <boost/smart_ptr/intrusive_ptr.hpp>

#include "engine/core/Type.h"
#include "engine/lua/ScriptHandle.h"
#include "engine/math/Color.h"
#include "engine/math/Quat.h"

namespace engine::script {

// The type that a parameter takes, for the choice between overloads.
struct Kind {
    enum Name : uint8_t { Any, Bool, Number, Int64, UInt64, Text, Vector, Object, List, Map, Function, Table };
    Name name = Any;
    bool mayBeNil = false;
    int size = 0;                        // for Vector: its VectorKind; for Number: 1 if fractions are accepted
    const engine::Type* type = nullptr;  // for Object: its class
    const Kind* element = nullptr;       // for List: the kind of its elements
    bool operator==(const Kind& other) const;
};

// Thrown if a script value is of the wrong type.
class WrongValue : public BadArgument {
public:
    WrongValue(lua_State* state, int index, std::string wanted);
    int index;
    std::string wanted, found;
};

// StackGuard restores the script stack when it is destroyed. A guard for the machine of another state also makes that
// state the current one during its lifetime.
struct Machine;
struct StackGuard {
    lua_State* state;
    int top;
    explicit StackGuard(int room = 12);
    explicit StackGuard(Machine* machine, int room = 12);
    ~StackGuard();
    StackGuard(const StackGuard&) = delete;

private:
    Machine *before_, *own_;
};

bool IsNil(lua_State* state, int index);
void PushNil(lua_State* state);
void PushBool(lua_State* state, bool value);
void PushNumber(lua_State* state, double value);
void PushText(lua_State* state, std::string_view text);
void PushInt64(lua_State* state, int64_t value);
void PushUInt64(lua_State* state, uint64_t value);
void PushVariant(lua_State* state, const Variant& value);
bool GetBool(lua_State* state, int index);
double GetNumber(lua_State* state, int index);
double GetNumberOrNil(lua_State* state, int index);     // 0 for nil
std::string_view GetText(lua_State* state, int index);  // valid while the value is on the stack
int64_t GetInt64(lua_State* state, int index);          // accepts both 64-bit types and whole numbers
Variant GetVariant(lua_State* state, int index);
// Reads a list, including all lists that are nested in it.
Variant::List GetNestedList(lua_State* state, int index);

enum class VectorKind { Vec2, Vec3, Vec4, Quat, Color };
void PushVector(lua_State* state, VectorKind kind, const float* values);
void GetVector(lua_State* state, int index, VectorKind kind, float* values);

void Pop(lua_State* state);

// Push a C++ object. Scripts hold objects in scenes weakly and assets strongly; with PushShared, `owner` keeps the
// object alive. If `remembered`, scripts get the same userdata each time, as long as they hold it.
void PushObject(lua_State* state, Object* object);
void PushShared(lua_State* state, std::shared_ptr<void> owner, void* object, const Type& type, bool remembered);
// Pushes a struct that is a part of a C++ object and can be used as long as the object exists. `whole` is the object's
// index on the stack.
void PushPart(lua_State* state, int whole, void* object, const Type& type);
// The C++ object behind a script value. GetTarget throws if it was destroyed.
struct Target {
    void* object = nullptr;  // converted to the wanted type; null for nil
    // The same object as an engine object; null if it isn't one. If `object` is null because the class description
    // doesn't name the wanted type, a dynamic_cast of this pointer may still succeed.
    Object* engineObject = nullptr;
    std::shared_ptr<void>* owner = nullptr;
};
Target GetTarget(lua_State* state, int index, const Type& wanted);
[[noreturn]] void ThrowNoObject(lua_State* state, int index, const Type& wanted);

ScriptHandle GetHandle(lua_State* state, int index, Kind::Name kind);
// Reads a function, or a function with the `self` that scripts have bound to it by Callback(function, self).
std::pair<ScriptFunction, ScriptHandle> GetCallback(lua_State* state, int index);

// ---- how each C++ type is passed to scripts and back

template <class T>
struct Value;

template <class T>
void Push(lua_State* state, const T& value) {
    Value<std::decay_t<const T&>>::Push(state, value);
}
template <class T>
T Get(lua_State* state, int index) {
    return Value<T>::Get(state, index);
}

template <>
struct Value<bool> {
    static Kind KindOf() { return {Kind::Bool}; }
    static void Push(lua_State* state, bool value) { PushBool(state, value); }
    static bool Get(lua_State* state, int index) { return GetBool(state, index); }
};

template <class T>
concept IsNumber = (std::is_arithmetic_v<T> || std::is_enum_v<T>) && !std::is_same_v<T, bool>;
template <class T>
concept IsLong = std::is_integral_v<T> && sizeof(T) == 8;

template <IsNumber T>
struct Value<T> {
    static Kind KindOf() { return {Kind::Number, false, std::is_floating_point_v<T>}; }
    static void Push(lua_State* state, T value) { PushNumber(state, static_cast<double>(value)); }
    static T Get(lua_State* state, int index) { return From(GetNumber(state, index)); }
    static T From(double value) {
        if constexpr (std::is_floating_point_v<T>)
            return static_cast<T>(value);
        else if constexpr (std::is_enum_v<T>)
            return static_cast<T>(LowBits<std::underlying_type_t<T>>(value));
        else
            return LowBits<T>(value);
    }
};

template <IsLong T>
    requires IsNumber<T>
struct Value<T> {
    static Kind KindOf() { return {std::is_signed_v<T> ? Kind::Int64 : Kind::UInt64}; }
    static void Push(lua_State* state, T value) {
        std::is_signed_v<T> ? PushInt64(state, int64_t(value)) : PushUInt64(state, uint64_t(value));
    }
    static T Get(lua_State* state, int index) { return static_cast<T>(GetInt64(state, index)); }
};

template <class T>
    requires(std::is_same_v<T, std::string> || std::is_same_v<T, std::string_view> || std::is_same_v<T, const char*> ||
             std::is_same_v<T, char*>)
struct Value<T> {
    static Kind KindOf() { return {Kind::Text, true}; }
    static void Push(lua_State* state, std::string_view value) { PushText(state, value); }
    static T Get(lua_State* state, int index) {
        if constexpr (std::is_pointer_v<T>)
            return GetText(state, index).data();
        else
            return T(GetText(state, index));
    }
};

template <>
struct Value<std::nullptr_t> {
    static void Push(lua_State* state, std::nullptr_t) { PushNil(state); }
};

template <class T>
inline constexpr int vectorKind = -1;
template <>
inline constexpr int vectorKind<Vec2> = int(VectorKind::Vec2);
template <>
inline constexpr int vectorKind<Vec3> = int(VectorKind::Vec3);
template <>
inline constexpr int vectorKind<Vec4> = int(VectorKind::Vec4);
template <>
inline constexpr int vectorKind<Quat> = int(VectorKind::Quat);
template <>
inline constexpr int vectorKind<Color> = int(VectorKind::Color);

template <class T>
    requires(vectorKind<T> >= 0)
struct Value<T> {
    static_assert(sizeof(T) == sizeof(float) * (sizeof(T) / sizeof(float)));
    static Kind KindOf() { return {Kind::Vector, false, vectorKind<T>}; }
    static void Push(lua_State* state, const T& value) {
        PushVector(state, VectorKind(vectorKind<T>), reinterpret_cast<const float*>(&value));
    }
    static T Get(lua_State* state, int index) {
        T value;
        GetVector(state, index, VectorKind(vectorKind<T>), reinterpret_cast<float*>(&value));
        return value;
    }
};

template <class T>
struct Value<std::optional<T>> {
    static Kind KindOf() {
        Kind kind = Value<T>::KindOf();
        kind.mayBeNil = true;
        return kind;
    }
    static void Push(lua_State* state, const std::optional<T>& value) {
        value ? script::Push(state, *value) : PushNil(state);
    }
    static std::optional<T> Get(lua_State* state, int index) {
        return IsNil(state, index) ? std::nullopt : std::optional<T>(script::Get<T>(state, index));
    }
};

template <>
struct Value<Variant> {
    static Kind KindOf() { return {Kind::Any, true}; }
    static void Push(lua_State* state, const Variant& value) { PushVariant(state, value); }
    static Variant Get(lua_State* state, int index) { return GetVariant(state, index); }
};

template <class T>
    requires std::is_base_of_v<ScriptHandle, T>
struct Value<T> {
    static constexpr Kind::Name name = std::is_same_v<T, ScriptFunction> ? Kind::Function
                                       : std::is_same_v<T, ScriptTable>  ? Kind::Table
                                                                         : Kind::Any;
    static Kind KindOf() { return {name, true}; }
    static void Push(lua_State* state, const T& handle) { handle.identity() ? handle.Push(state) : PushNil(state); }
    static T Get(lua_State* state, int index) {
        T handle;
        static_cast<ScriptHandle&>(handle) = GetHandle(state, index, name);
        return handle;
    }
};

// ---- how pointers to objects are passed

// Scripts may get plain pointers only to objects that exist as long as the program, such as table rows and services.
// Such a class declares that by `using LivesForever = void;`.
template <class T>
concept LivesForever = requires { typename T::LivesForever; };
template <class T>
concept IsCounted = requires(T* object) { intrusive_ptr_add_ref(object); };

template <class T>
void PushPointer(lua_State* state, T* pointer, std::shared_ptr<void> owner) {
    if (!pointer) return PushNil(state);
    auto* object = const_cast<std::remove_const_t<T>*>(pointer);
    const Type* type = nullptr;
    void* whole = object;
    if constexpr (std::is_polymorphic_v<T>) {
        type = Type::Find(typeid(*object));
        if (type) whole = dynamic_cast<void*>(object);
    }
    PushShared(state, std::move(owner), whole, type ? *type : detail::Describe<std::remove_const_t<T>>(), true);
}

template <class T>
T* GetPointer(lua_State* state, int index) {
    using Plain = std::remove_const_t<T>;
    const Type& wanted = detail::Describe<Plain>();
    Target target = GetTarget(state, index, wanted);
    if (target.object) return static_cast<T*>(target.object);
    if constexpr (std::is_polymorphic_v<T>)  // the class may implement an interface that its description doesn't name
        if (target.engineObject)
            if (T* found = dynamic_cast<T*>(target.engineObject)) return found;
    if (target.engineObject) ThrowNoObject(state, index, wanted);
    return nullptr;
}

template <class T>
    requires(!std::is_same_v<std::remove_const_t<T>, char>)
struct Value<T*> {
    using Plain = std::remove_const_t<T>;
    static Kind KindOf() { return {Kind::Object, true, 0, &detail::Describe<Plain>()}; }
    static void Push(lua_State* state, T* value) {
        if constexpr (std::is_base_of_v<Object, T>) {
            PushObject(state, const_cast<Plain*>(value));
        } else if constexpr (IsCounted<Plain>) {
            boost::intrusive_ptr<Plain> owner(const_cast<Plain*>(value));
            PushPointer(state, value, value ? std::shared_ptr<void>(nullptr, [owner](void*) {}) : nullptr);
        } else if constexpr (std::is_polymorphic_v<T> && !LivesForever<Plain>) {
            Object* object = dynamic_cast<Object*>(const_cast<Plain*>(value));
            if (value && !object)
                throw InvalidOperation(
                    "scripts can't hold an object that isn't an engine object, shared or counted: they might outlive "
                    "it");
            PushObject(state, object);
        } else {
            static_assert(LivesForever<Plain>,
                          "scripts would outlive this pointer: hand out a Ref, shared or counted pointer, or a copy");
            static const std::shared_ptr<void> nobody(nullptr, [](void*) {});
            PushPointer(state, value, nobody);
        }
    }
    static T* Get(lua_State* state, int index) { return GetPointer<T>(state, index); }
};

template <class P>
    requires(detail::isFamily<P, Ref> || detail::isFamily<P, Strong> || detail::isFamily<P, boost::intrusive_ptr>)
struct Value<P> {
    using T = std::remove_pointer_t<decltype(std::declval<const P&>().get())>;
    static Kind KindOf() { return Value<T*>::KindOf(); }
    static void Push(lua_State* state, const P& value) { Value<T*>::Push(state, value.get()); }
    static P Get(lua_State* state, int index) { return P(GetPointer<T>(state, index)); }
};

template <class T>
struct Value<std::shared_ptr<T>> {
    using Plain = std::remove_const_t<T>;
    static Kind KindOf() { return {Kind::Object, true, 0, &detail::Describe<Plain>()}; }
    static void Push(lua_State* state, const std::shared_ptr<T>& value) {
        PushPointer(state, value.get(), std::const_pointer_cast<Plain>(value));
    }
    static std::shared_ptr<T> Get(lua_State* state, int index) {
        Target target = GetTarget(state, index, detail::Describe<Plain>());
        if (!target.object) return nullptr;
        if (!target.owner || !*target.owner) throw WrongValue(state, index, "a shared object");
        return std::shared_ptr<T>(*target.owner, static_cast<T*>(target.object));
    }
};

// Passes objects of described classes by value: scripts get a copy.
template <class T>
    requires(std::is_class_v<T> && detail::KindOf<T>() == Type::Kind::Class && vectorKind<T> < 0 &&
             std::is_copy_constructible_v<T>)
struct Value<T> {
    static Kind KindOf() { return {Kind::Object, false, 0, &detail::Describe<T>()}; }
    static void Push(lua_State* state, const T& value) {
        auto copy = std::make_shared<T>(value);
        PushShared(state, copy, copy.get(), detail::Describe<T>(), false);
    }
    static T Get(lua_State* state, int index) {
        if (T* object = GetPointer<T>(state, index)) return *object;
        ThrowNoObject(state, index, detail::Describe<T>());
    }
};

template <class T>
concept CanPush = requires(const T& value) { Value<T>::Push(nullptr, value); };
template <class T>
concept CanGet = requires {
    { Value<T>::Get(nullptr, 1) } -> std::convertible_to<T>;
};

}  // namespace engine::script

#include "engine/lua/HostFunction.h"
