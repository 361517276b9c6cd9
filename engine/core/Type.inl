// The templates of Type.h: everything that needs the C++ type to describe a class.
#pragma once

#include "engine/core/Errors.h"

namespace engine {

template <class K, class V>
class OrderedMap;
template <class T>
class Claimed;

// Functions that access the inside of values whose C++ type isn't known. Which of them are set depends on the kind.
struct ValueAccess {
    bool isPlainBytes = false;
    // copies whole values; null: copy element by element, field by field
    void (*assign)(void* to, const void* from) = nullptr;
    // for numbers and the kinds Text, Any, Shared, Reference and Strong
    Variant (*toVariant)(const void* value) = nullptr;
    void (*fromVariant)(void* value, const Variant& from) = nullptr;
    // for lists; `resize` is null if the size is fixed
    size_t (*count)(const void* list) = nullptr;
    void (*resize)(void* list, size_t count) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;
    // for maps
    void (*forEach)(void* map, const std::function<void(const void* key, void* value)>& visit) = nullptr;
    void* (*insert)(void* map, const void* key) = nullptr;
    // For the kinds Optional, Owner and Shared: `get` returns the content, as the element's type. `fill` takes over an
    // object created for it (null empties the holder); for Optional, `emplace` creates the content.
    void* (*get)(const void* holder) = nullptr;
    void (*fill)(void* holder, void* made) = nullptr;
    void* (*emplace)(void* holder) = nullptr;
    // For Owner and Shared: the actual class of the object behind the pointer, and where that object begins.
    const std::type_info* (*dynamicType)(const void* holder) = nullptr;
    void* (*dynamicObject)(const void* holder) = nullptr;
    // For Reference and Strong: `object` returns the target. `refer` sets it, and returns false if the object is of
    // another class.
    Object* (*object)(const void* reference) = nullptr;
    bool (*refer)(void* reference, Object* object) = nullptr;
};

namespace detail {

template <class T>
inline Type* describedType = nullptr;  // null until it is first needed
template <class T>
inline Type* registeredType = nullptr;  // null until the type is registered

template <class T>
const Type& Describe();

// ---- kinds of values

template <class T>
inline constexpr bool isFixedList = std::is_array_v<T>;
template <class T, size_t n>
inline constexpr bool isFixedList<std::array<T, n>> = true;

template <class T>
inline constexpr bool isList = isFamily<T, std::vector> || isFamily<T, std::deque> || isFixedList<T>;
template <>
inline constexpr bool isList<std::vector<bool>> = false;  // its elements have no address
// Recognizes OrderedMap and the classes derived from it.
template <class K, class V>
std::true_type IsOrderedMap(const OrderedMap<K, V>*);
std::false_type IsOrderedMap(...);
template <class T>
inline constexpr bool isMap =
    isFamily<T, std::map> || isFamily<T, std::unordered_map> || decltype(IsOrderedMap(static_cast<T*>(nullptr)))::value;

template <class T>
constexpr Type::Kind KindOf() {
    using Kind = Type::Kind;
    if constexpr (std::is_same_v<T, bool>)
        return Kind::Bool;
    else if constexpr (std::is_same_v<T, float>)
        return Kind::Float;
    else if constexpr (std::is_same_v<T, double>)
        return Kind::Double;
    else if constexpr (std::is_integral_v<T>) {
        constexpr std::array kinds{Kind::Int8, Kind::Int16, Kind::Int32, Kind::Int64};
        return Kind(int(kinds[std::countr_zero(sizeof(T))]) + std::is_unsigned_v<T>);
    } else if constexpr (std::is_enum_v<T>)
        return Kind::Enum;
    else if constexpr (std::is_same_v<T, std::string>)
        return Kind::Text;
    else if constexpr (std::is_same_v<T, Variant>)
        return Kind::Any;
    else if constexpr (isList<T>)
        return Kind::List;
    else if constexpr (isMap<T>)
        return Kind::Map;
    else if constexpr (isFamily<T, std::optional>)
        return Kind::Optional;
    else if constexpr (isFamily<T, std::unique_ptr>)
        return Kind::Owner;
    else if constexpr (std::is_same_v<T, std::shared_ptr<void>>)
        return Kind::Opaque;
    else if constexpr (isFamily<T, std::shared_ptr>)
        return Kind::Shared;
    else if constexpr (isFamily<T, Ref>)
        return Kind::Reference;
    else if constexpr (isFamily<T, Strong>)
        return Kind::Strong;
    else if constexpr (boost::describe::has_describe_members<T>::value)
        return Kind::Class;
    else
        return Kind::Opaque;
}

template <class T>
void Assign(void* to, const void* from) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T>
void DescribeList(Type& type, ValueAccess& access) {
    using Element = std::remove_cvref_t<decltype(std::declval<T&>()[0])>;
    type.element = &Describe<Element>();
    access.count = [](const void* list) -> size_t { return std::size(*static_cast<const T*>(list)); };
    access.at = [](void* list, size_t index) -> void* {
        return const_cast<Element*>(&(*static_cast<T*>(list))[index]);
    };
    if constexpr (std::is_trivially_copyable_v<Element> && std::is_copy_assignable_v<T>) access.assign = Assign<T>;
    if constexpr (!isFixedList<T> && std::is_default_constructible_v<Element>)
        access.resize = [](void* list, size_t count) { static_cast<T*>(list)->resize(count); };
}

template <class T>
void DescribeMap(Type& type, ValueAccess& access) {
    type.key = &Describe<typename T::key_type>();
    type.element = &Describe<typename T::mapped_type>();
    access.forEach = [](void* map, const std::function<void(const void*, void*)>& visit) {
        for (auto& [key, value] : *static_cast<T*>(map)) visit(&key, &value);
    };
    access.insert = [](void* map, const void* key) -> void* {
        return &(*static_cast<T*>(map))[*static_cast<const typename T::key_type*>(key)];
    };
    access.resize = [](void* map, size_t) { *static_cast<T*>(map) = T(); };
}

template <class T>
void DescribePointer(Type& type, ValueAccess& access) {
    using Element = std::remove_const_t<typename T::element_type>;
    type.element = &Describe<Element>();
    access.get = [](const void* holder) -> void* { return const_cast<Element*>(static_cast<const T*>(holder)->get()); };
    access.fill = [](void* holder, void* made) { static_cast<T*>(holder)->reset(static_cast<Element*>(made)); };
    access.dynamicType = [](const void* holder) {
        const T& pointer = *static_cast<const T*>(holder);
        return pointer ? &typeid(*pointer) : nullptr;
    };
    access.dynamicObject = [](const void* holder) -> void* {
        auto* element = const_cast<Element*>(static_cast<const T*>(holder)->get());
        if constexpr (std::is_polymorphic_v<Element>)
            return dynamic_cast<void*>(element);
        else
            return element;
    };
}

template <class T>
void DescribeReference(Type& type, ValueAccess& access) {
    using Target = std::remove_pointer_t<decltype(std::declval<T>().get())>;
    type.target = &typeid(Target);
    access.object = [](const void* reference) -> Object* {
        auto* target = static_cast<const T*>(reference)->get();
        return target ? dynamic_cast<Object*>(const_cast<std::remove_const_t<Target>*>(target)) : nullptr;
    };
    access.refer = [](void* reference, Object* object) {
        Target* target = dynamic_cast<Target*>(object);
        if (target || !object) *static_cast<T*>(reference) = target;
        return target || !object;
    };
}

// ---- describing fields and operations

template <class T>
ptrdiff_t BaseOffset(auto* made) {
    // Any address will do instead of a real object, since the bases of described classes have fixed offsets.
    constexpr uintptr_t somewhere = 0x10000;
    using Derived = std::remove_pointer_t<decltype(made)>;
    return reinterpret_cast<char*>(static_cast<T*>(reinterpret_cast<Derived*>(somewhere))) -
           reinterpret_cast<char*>(somewhere);
}

void AddField(Type& type, const char* name, unsigned modifiers, const Type& fieldType, ptrdiff_t offset,
              bool isWritable);
void AddOperation(Type& type, const char* name, unsigned modifiers,
                  std::initializer_list<const std::type_info*> parameters, const std::type_info* result,
                  const std::array<char, 16>& function, Variant (*call)(const Operation&, void*, Variant*));

// A member of type `Claimed<M>` is described as a plain M at the same address, because a `Claimed` begins with its
// unclaimed value.
template <class M>
struct FieldType {
    using type = std::remove_cv_t<M>;
};
template <class M>
struct FieldType<Claimed<M>> {
    using type = M;
};

template <class T, class M>
    requires(!std::is_function_v<M>)
void AddMember(Type& type, const char* name, M T::* pointer, unsigned modifiers) {
    static_assert(sizeof(pointer) == sizeof(ptrdiff_t));
    ptrdiff_t offset;
    std::memcpy(&offset, &pointer, sizeof(pointer));
    AddField(type, name, modifiers, Describe<typename FieldType<M>::type>(), offset, !std::is_const_v<M>);
}

template <class T, class M>
    requires(!std::is_function_v<M>)
void AddMember(Type& type, const char* name, M* variable, unsigned modifiers) {
    AddField(type, name, modifiers, Describe<std::remove_cv_t<M>>(), reinterpret_cast<ptrdiff_t>(variable),
             !std::is_const_v<M>);
}

// Holds one argument on the way from the list of variants to the call.
template <class A>
struct Argument {
    using Plain = std::remove_cvref_t<A>;
    static constexpr bool isObject = std::is_reference_v<A> && std::is_polymorphic_v<Plain>;
    static constexpr bool isOut =
        std::is_lvalue_reference_v<A> && !std::is_const_v<std::remove_reference_t<A>> && !isObject;
    static constexpr bool isText = std::is_same_v<Plain, std::string_view> || std::is_same_v<Plain, const char*>;
    using Held =
        std::conditional_t<isText, std::string, std::conditional_t<isObject, std::remove_reference_t<A>*, Plain>>;

    Held value;
    explicit Argument(const Variant& from) : value(Take(from)) {}
    [[gnu::noinline]] static Held Take(const Variant& from) {
        if constexpr (isOut)
            if (from.isNil()) return Held();
        Held value = from.As<Held>();
        if constexpr (isObject)
            if (!value) throw MissingObject("an argument has to be an object, not null");
        return value;
    }
    A Pass() {
        if constexpr (isObject)
            return *value;
        else if constexpr (std::is_same_v<Plain, const char*>)
            return value.c_str();
        else
            return static_cast<A>(value);
    }
    void GiveBack(Variant& to) {
        if constexpr (isOut) to = value;
    }
};

// Returns whether values of this type can be copied. std::vector reports that it can be copied even if its elements
// can't, so these are checked instead.
template <class T>
constexpr bool IsCopyable() {
    if constexpr (isList<T> || isMap<T>)
        return IsCopyable<typename T::value_type>();
    else
        return std::is_copy_constructible_v<T>;
}
template <class A>
constexpr bool IsHoldable() {
    if constexpr (std::is_void_v<A>)
        return true;
    else if constexpr (Argument<A>::isObject)
        return true;
    else
        return IsCopyable<std::remove_cvref_t<A>>();
}

// An operation and the object on which it is called. Only `Run` knows their class; the code that converts arguments and
// results is shared by all operations with the same signature. Compiling that code is the main cost of describing an
// operation.
template <class F, class T, class R, class... A>
struct BoundCall {
    F function{};
    T* self = nullptr;

    BoundCall(const std::array<char, 16>& bytes, T* self) : self(self) {
        std::memcpy(&function, bytes.data(), sizeof(function));
    }
    static R Run(const void* call, A... arguments) {
        const auto& [function, self] = *static_cast<const BoundCall*>(call);
        if constexpr (std::is_member_pointer_v<F>)
            return (self->*function)(std::forward<A>(arguments)...);
        else
            return function(std::forward<A>(arguments)...);
    }
};

template <class R, class... A>
[[gnu::noinline]] Variant CallWith(Variant* arguments, R (*run)(const void* call, A... arguments), const void* call) {
    return [&]<size_t... i>(std::index_sequence<i...>) -> Variant {
        std::tuple<Argument<A>...> held{Argument<A>(arguments[i])...};
        Variant result;
        if constexpr (std::is_void_v<R>)
            run(call, std::get<i>(held).Pass()...);
        else if constexpr (Argument<R>::isObject)
            result = &run(call, std::get<i>(held).Pass()...);
        else
            result = run(call, std::get<i>(held).Pass()...);
        (std::get<i>(held).GiveBack(arguments[i]), ...);
        return result;
    }(std::index_sequence_for<A...>());
}

template <class F, class T, class R, class... A>
Variant CallOperation(const Operation& operation, void* object, Variant* arguments) {
    const BoundCall<F, T, R, A...> call(operation.function, static_cast<T*>(object));
    return CallWith<R, A...>(arguments, call.Run, &call);
}

template <class A>
const std::type_info* InfoOf() {
    using Plain = std::remove_cv_t<std::remove_pointer_t<std::remove_cvref_t<A>>>;
    if constexpr (isComplete<Plain> || std::is_void_v<Plain>)
        return &typeid(Plain);
    else
        return &typeid(Plain*);
}

template <class T, class F, class R, class... A>
void AddOperation(Type& type, const char* name, F function, unsigned modifiers) {
    std::array<char, 16> bytes{};
    std::memcpy(bytes.data(), &function, sizeof(function));
    Variant (*call)(const Operation&, void*, Variant*) = nullptr;
    if constexpr (IsHoldable<R>() && (IsHoldable<A>() && ...)) call = CallOperation<F, T, R, A...>;
    AddOperation(type, name, modifiers, {InfoOf<A>()...}, InfoOf<R>(), bytes, call);
}
template <class T, class R, class... A, bool quiet>
void AddMember(Type& type, const char* name, R (T::*function)(A...) noexcept(quiet), unsigned modifiers) {
    AddOperation<T, decltype(function), R, A...>(type, name, function, modifiers);
}
template <class T, class R, class... A, bool quiet>
void AddMember(Type& type, const char* name, R (T::*function)(A...) const noexcept(quiet), unsigned modifiers) {
    AddOperation<T, decltype(function), R, A...>(type, name, function, modifiers);
}
template <class T, class R, class... A, bool quiet>
void AddMember(Type& type, const char* name, R (*function)(A...) noexcept(quiet), unsigned modifiers) {
    AddOperation<T, decltype(function), R, A...>(type, name, function, modifiers);
}

// Whether a type contains elements that can't be reached one by one. Content couldn't fill a field of such a type, and
// copies would leave it out.
template <class T>
constexpr bool HoldsWhatNobodyReaches() {
    if constexpr (isFamily<T, std::set> || isFamily<T, std::unordered_set> || isFamily<T, std::pair> ||
                  isFamily<T, std::tuple> || std::is_same_v<T, std::vector<bool>>)
        return true;
    else if constexpr (isMap<T>)
        return HoldsWhatNobodyReaches<typename T::mapped_type>();
    else if constexpr (std::is_array_v<T>)
        return HoldsWhatNobodyReaches<std::remove_extent_t<T>>();
    else if constexpr (isList<T> || isFamily<T, std::optional>)
        return HoldsWhatNobodyReaches<typename T::value_type>();
    else
        return false;
}
template <class T, class M>
constexpr bool IsReachable(M T::*, unsigned modifiers) {
    if constexpr (std::is_function_v<M>)
        return true;
    else
        return !(modifiers & boost::describe::mod_public) || !HoldsWhatNobodyReaches<M>();
}
constexpr bool IsReachable(auto*, unsigned) {
    return true;
}

template <class T, template <class...> class List, class... D>
void AddMembers(Type& type, List<D...>) {
    // A list, since hundreds of members joined by an operator would be too deep an expression for the compiler.
    constexpr bool areReachable[] = {true, IsReachable(D::pointer, D::modifiers)...};
    static_assert(std::ranges::find(areReachable, false) == std::end(areReachable),
                  "a public field can't be a set, pair, tuple or std::vector<bool>: make it a list of values or of a "
                  "described struct, or protected");
    [[maybe_unused]] int added[] = {0, (AddMember<T>(type, D::name, D::pointer, D::modifiers), 0)...};
}

// ---- describing and registering classes

template <class T>
void DescribeClass(Type& type) {
    namespace describe = boost::describe;
    boost::mp11::mp_for_each<describe::describe_bases<T, describe::mod_any_access>>([&](auto base) {
        using Base = typename decltype(base)::type;
        type.Inherit(Describe<Base>(), BaseOffset<Base>(static_cast<T*>(nullptr)));
    });
    AddMembers<T>(type, describe::describe_members<T, describe::mod_any_access | describe::mod_any_member>());
    if constexpr (std::is_base_of_v<Component, T>) {
        // The address of a hook has this type only if no class below Component overrides the hook.
        if (!std::is_same_v<decltype(&T::FixedUpdate), void (Component::*)()>) type.hooks |= Type::fixedUpdate;
        if (!std::is_same_v<decltype(&T::Update), void (Component::*)()>) type.hooks |= Type::update;
        if (!std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>) type.hooks |= Type::lateUpdate;
    }
}

template <class T>
const Type& Describe() {
    if (describedType<T>) return *describedType<T>;
    constexpr Type::Kind kind = KindOf<T>();
    Type& type = Type::New(typeid(T), kind, sizeof(T));
    describedType<T> = &type;  // set before the members are described, which may lead back here
    static ValueAccess access;
    type.access = &access;
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T> && !std::is_array_v<T>) {
        type.make = []() -> void* { return new T(); };
        type.destroy = [](void* object) { delete static_cast<T*>(object); };
    }
    using Kind = Type::Kind;
    if constexpr (kind == Kind::Enum) {
        type.element = &Describe<std::underlying_type_t<T>>();
        if constexpr (boost::describe::has_describe_enumerators<T>::value)
            boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>(
                [&](auto each) { type.enumerators.emplace_back(each.name, int64_t(each.value)); });
    }
    if constexpr (kind == Kind::List) DescribeList<T>(type, access);
    if constexpr (kind == Kind::Map) DescribeMap<T>(type, access);
    if constexpr (kind == Kind::Optional) {
        type.element = &Describe<typename T::value_type>();
        access.get = [](const void* holder) -> void* {
            auto& value = *static_cast<T*>(const_cast<void*>(holder));
            return value ? &*value : nullptr;
        };
        access.fill = [](void* holder, void*) { static_cast<T*>(holder)->reset(); };
        access.emplace = [](void* holder) -> void* { return &static_cast<T*>(holder)->emplace(); };
    }
    if constexpr (kind == Kind::Owner || kind == Kind::Shared) DescribePointer<T>(type, access);
    if constexpr (kind == Kind::Reference || kind == Kind::Strong) DescribeReference<T>(type, access);
    if constexpr ((kind >= Kind::Bool && kind <= Kind::Any) || kind == Kind::Shared || kind == Kind::Strong ||
                  kind == Kind::Reference) {
        access.assign = Assign<T>;
        access.isPlainBytes = std::is_trivially_copyable_v<T>;
        access.toVariant = [](const void* value) { return Variant(*static_cast<const T*>(value)); };
        access.fromVariant = [](void* value, const Variant& from) { *static_cast<T*>(value) = from.As<T>(); };
    }
    if constexpr (kind == Kind::Class) DescribeClass<T>(type);
    if constexpr (std::is_polymorphic_v<T>) type.isOpen = true;
    type.Settle();
    return type;
}

}  // namespace detail

// Returns the description of T. Throws for a component class that isn't registered.
template <class T>
const Type& TypeOf() {
    if (detail::registeredType<T>) return *detail::registeredType<T>;
    if constexpr (std::is_base_of_v<Component, T>)
        Type::ThrowUnregistered(typeid(T));
    else
        return detail::Describe<T>();
}

// Returned by `Register`. Its functions change how single members of the class are registered, for example whether a
// field is saved. They throw if the class has no member with the given name.
template <class T>
class Registration {
public:
    explicit Registration(Type& type) : type_(type) {}

    Registration& Order(int order) {
        type_.order = order;
        return *this;
    }
    Registration& Saved(auto... names) { return SetSaved(true, names...); }
    Registration& NotSaved(auto... names) { return SetSaved(false, names...); }
    // Names members that stored content has although no code reads them. Any other unknown member is reported as a
    // mistake.
    Registration& Ignored(auto... names) {
        (type_.ignored.emplace_back(names), ...);
        return *this;
    }
    // Sets default values of the last parameters, for calls that leave them out.
    Registration& Defaults(const char* operation, auto... values) {
        type_.ChangeOperation(operation, [&](Operation& each) { each.defaults = {Variant(values)...}; });
        return *this;
    }
    Registration& Obsolete(const char* name) {
        type_.ChangeOperation(name, [](Operation& each) { each.isObsolete = true; });
        return *this;
    }
    // Adds a property, which is a pair of operations that looks like a field: Property<&Transform::position,
    // &Transform::SetPosition>("position"). It is never saved.
    template <auto getter, auto setter = nullptr>
    Registration& Property(const char* name) {
        Field field;
        using Value = std::remove_cvref_t<decltype((std::declval<const T&>().*getter)())>;
        field.type = &detail::Describe<Value>();
        field.get = [](const void* object) { return Variant((static_cast<const T*>(object)->*getter)()); };
        field.isWritable = !std::is_null_pointer_v<decltype(setter)>;
        if constexpr (!std::is_null_pointer_v<decltype(setter)>)
            field.set = [](void* object, const Variant& value) {
                (static_cast<T*>(object)->*setter)(value.As<Value>());
            };
        field.name = name;
        type_.AddProperty(std::move(field));
        return *this;
    }

private:
    Registration& SetSaved(bool saved, auto... names) {
        (type_.ChangeField(names, [&](Field& each) { each.isSaved = saved; }), ...);
        return *this;
    }
    Type& type_;
};

template <class T>
Registration<T> Register(std::string fullName) {
    Type& type = const_cast<Type&>(detail::Describe<T>());
    if (!detail::registeredType<T>) {
        type.SetName(std::move(fullName));
        detail::registeredType<T> = &type;
    }
    return Registration<T>(type);
}

}  // namespace engine
