// Makes a class known to scripts, by the description that it has anyway:
//
//     class Door : public Component {
//     public:
//         float width = 1;
//         static inline int built = 0;
//         void Open(int degrees);
//         bool Open(const std::string& how, Vec3& handle);
//         BOOST_DESCRIBE_CLASS(Door, (Component),
//                              (width, built, (void(int))Open, (bool(const std::string&, Vec3&))Open), (), ())
//     };
//     Register<Door>("Game.Door").Defaults("Open", 90);
//     BindClass<Door>();
//
//     door:Open()                          -- defaults may be left out
//     local done, handle = door:Open("slowly")      -- out parameters follow the result
//     door.width = 2;  Game.Door.built = 0          -- fields can be written, static ones too
//
// All public members are included, and the base classes are bound as well. Of a class that isn't bound, scripts see
// only the fields. Of several overloads, the arguments select one before anything runs; if two fit equally well (int
// and uint), the first wins. An operation with the same name as a property isn't available to scripts. Static
// operations may be called through an object. Enumerations: BindEnum<eMood>() creates Game.eMood.Wild.
#pragma once

#include "engine/lua/ScriptCall.h"

namespace engine {
namespace script {

struct BoundOperation {
    std::string name;
    std::string fullName;  // for error texts
    int (*run)(lua_State* state, const BoundOperation& operation) = nullptr;
    std::array<char, 16> function{};
    std::vector<Kind> takes;        // the types that scripts pass, without `self` and out parameters
    std::vector<size_t> givenBack;  // indices of the out parameters among all parameters
    Variant::List defaults;
    bool isMember = false;
};

struct BoundField {
    std::string name;
    std::string fullName;
    bool isStatic = false;
    const Type* owner = nullptr;
    ptrdiff_t offset = 0;  // for a static field, its address
    void (*read)(lua_State* state, const BoundField& field, void* place) = nullptr;
    // stores the value on top of the stack in the field; null if the field is read-only
    void (*write)(lua_State* state, const BoundField& field, void* place) = nullptr;
    // the field's description in the type registry, if `read` and `write` use it; otherwise null
    const Field* known = nullptr;
};

struct ClassBinding {
    const Type& type;
    std::vector<BoundOperation> operations;
    std::vector<BoundField> fields;
    void Finish(const std::string& name);
    void Extend();  // adds the members to the class, which is bound already
    bool IsBound() const;
};

[[noreturn]] void ThrowNoSelf(const BoundOperation& operation);
[[noreturn]] void ThrowBound(const ClassBinding& binding);

template <class F, class T, class R, class... A>
int RunOperation(lua_State* state, const BoundOperation& operation) {
    constexpr bool isMember = std::is_member_function_pointer_v<F>;
    T* self = isMember ? GetPointer<T>(state, 1) : nullptr;
    if (isMember && !self) ThrowNoSelf(operation);
    const detail::BoundCall<F, T, R, A...> call(operation.function, self);
    return Answer<R, A...>(state, isMember, call.Run, &call);
}

int RunUnsupported(lua_State* state, const BoundOperation& operation);

// Returns the type that a parameter takes from scripts; std::nullopt for an out parameter.
template <class A>
[[gnu::noinline]] std::optional<Kind> ParameterOf() {
    using Plain = typename Argument<A>::Plain;
    if constexpr (Argument<A>::isOut)
        return std::nullopt;
    else if constexpr (Argument<A>::isObject)
        return Kind{Kind::Object, false, 0, &detail::Describe<Plain>()};
    else
        return Value<Plain>::KindOf();
}
void AddParameters(BoundOperation& operation, std::initializer_list<std::optional<Kind>> parameters);

template <class T, class F, class R, class... A>
void Add(ClassBinding& binding, const char* name, F function) {
    BoundOperation& operation = binding.operations.emplace_back();
    operation.name = name;
    operation.isMember = std::is_member_function_pointer_v<F>;
    std::memcpy(operation.function.data(), &function, sizeof(function));
    if constexpr (CanReturn<R>() && (CanCross<A>() && ...)) {
        operation.run = RunOperation<F, T, R, A...>;
        AddParameters(operation, {ParameterOf<A>()...});
    } else {
        operation.run = RunUnsupported;
    }
}
template <class T, class R, class... A, bool quiet>
void AddMember(ClassBinding& binding, const char* name, R (T::*function)(A...) noexcept(quiet)) {
    Add<T, decltype(function), R, A...>(binding, name, function);
}
template <class T, class R, class... A, bool quiet>
void AddMember(ClassBinding& binding, const char* name, R (T::*function)(A...) const noexcept(quiet)) {
    Add<T, decltype(function), R, A...>(binding, name, function);
}
template <class T, class R, class... A, bool quiet>
void AddMember(ClassBinding& binding, const char* name, R (*function)(A...) noexcept(quiet)) {
    Add<T, decltype(function), R, A...>(binding, name, function);
}

template <class M>
void ReadField(lua_State* state, const BoundField& field, void* place) {
    using Plain = std::remove_cv_t<M>;
    constexpr bool isPart = std::is_class_v<M> && detail::KindOf<Plain>() == Type::Kind::Class && vectorKind<Plain> < 0;
    // A struct, list or map inside an object can be changed in place.
    if constexpr (isPart) {
        if (!field.isStatic) return PushPart(state, 1, place, detail::Describe<Plain>());
    }
    if constexpr (LiveKindOf<M>() != nullptr)
        PushLive(state, field.isStatic ? 0 : 1, place, *LiveKindOf<M>());
    else
        Push(state, *static_cast<const M*>(place));
}
template <class M>
void WriteField(lua_State* state, const BoundField&, void* place) {
    *static_cast<M*>(place) = Get<M>(state, -1);
}

template <class T, class M>
void AddField(ClassBinding& binding, const char* name, bool isStatic, ptrdiff_t offset) {
    using Plain = std::remove_cv_t<M>;
    BoundField field{name, "", isStatic, &detail::Describe<T>(), offset};
    if constexpr (CanPush<Plain> || LiveKindOf<M>() != nullptr) field.read = ReadField<M>;
    if constexpr (CanGet<Plain> && !std::is_const_v<M> && std::is_copy_assignable_v<Plain>)
        field.write = WriteField<Plain>;
    if (field.read || field.write) binding.fields.push_back(std::move(field));
}
template <class T, class M>
    requires(!std::is_function_v<M>)
void AddMember(ClassBinding& binding, const char* name, M T::* pointer) {
    ptrdiff_t offset;
    std::memcpy(&offset, &pointer, sizeof(offset));
    AddField<T, M>(binding, name, false, offset);
}
template <class T, class M>
    requires(!std::is_function_v<M>)
void AddMember(ClassBinding& binding, const char* name, M* variable) {
    AddField<T, M>(binding, name, true, reinterpret_cast<ptrdiff_t>(variable));
}

template <class T, template <class...> class List, class... D>
void AddMembers(ClassBinding& binding, List<D...>) {
    // calls AddMember for each member, by way of an array that isn't used otherwise
    [[maybe_unused]] int added[] = {0, (AddMember<T>(binding, D::name, D::pointer), 0)...};
}
template <class T>
void AddMembers(ClassBinding& binding) {
    AddMembers<T>(
        binding, boost::describe::describe_members<T, boost::describe::mod_public | boost::describe::mod_any_member>());
}

// Lets scripts use the members of the base classes. Those of the first base class are looked up in that class; those of
// further ones are added to the class itself.
template <template <class...> class List, class First, class... Others>
void AddBases(ClassBinding& binding, List<First, Others...>);
template <template <class...> class List>
void AddBases(ClassBinding&, List<>) {}

void BindEnum(const Type& type, const std::string& name);

}  // namespace script

// Binds a class under its registered name, or another one. A second call does nothing. `addMore` may add functions that
// take the object first: `door:Paint(red)` then calls Paint(door, red). With `addMore`, the class has to be bound
// before all that derive from it, since these bind their base classes.
template <class T>
void BindClass(const std::string& name = {}, void (*addMore)(script::ClassBinding& binding) = nullptr) {
    script::ClassBinding binding{detail::Describe<T>()};
    if (binding.IsBound()) {
        if (addMore) script::ThrowBound(binding);
        return;
    }
    script::AddMembers<T>(binding);
    if (addMore) addMore(binding);
    script::AddBases(binding, boost::describe::describe_bases<T, boost::describe::mod_public>());
    binding.Finish(name);
}

// Adds functions or overloads to a class that a lower module has bound, and to all that derive from it.
template <class T>
void ExtendClass(void (*addMore)(script::ClassBinding& binding)) {
    BindClass<T>();
    script::ClassBinding binding{detail::Describe<T>()};
    addMore(binding);
    binding.Extend();
}

template <template <class...> class List, class First, class... Others>
void script::AddBases(ClassBinding& binding, List<First, Others...>) {
    BindClass<typename First::type>();
    (AddMembers<typename Others::type>(binding), ...);
}

template <class T>
void BindEnum(const std::string& name = {}) {
    script::BindEnum(TypeOf<T>(), name);
}

}  // namespace engine
