// Makes a class known to scripts, from the description that it has anyway:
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
//     local done, handle = door:Open("slowly")      -- what the host gives back by reference follows the result
//     door.width = 2;  Game.Door.built = 0          -- fields, static ones too, write through
//
// All public members take part; bases are bound with it. Of a class that nobody bound scripts see the fields. Among
// several forms the arguments decide, before anything runs; where they fit two alike (int and uint), the first wins.
// Enumerations: BindEnum<eMood>() gives Game.eMood.Wild.
#pragma once

#include "engine/lua/ScriptCall.h"

namespace engine {
namespace script {

struct BoundOperation {
    std::string name;
    std::string fullName;  // for messages
    int (*run)(lua_State* state, const BoundOperation& operation) = nullptr;
    std::array<char, 16> function{};
    std::vector<Kind> takes;        // without `self` and what is only given back
    std::vector<size_t> givenBack;  // places among all parameters
    Variant::List defaults;
    bool isMember = false;
};

struct BoundField {
    std::string name;
    std::string fullName;
    bool isStatic = false;
    const Type* owner = nullptr;
    ptrdiff_t offset = 0;  // a static one: its address
    void (*read)(lua_State* state, const BoundField& field, void* place) = nullptr;
    void (*write)(lua_State* state, const BoundField& field, void* place) = nullptr;  // the value stands on top
    const Field* known = nullptr;                                                     // when the registry does it
};

struct ClassBinding {
    const Type& type;
    std::vector<BoundOperation> operations;
    std::vector<BoundField> fields;
    void Finish(const std::string& name);
    bool IsBound() const;
};

template <class T>
concept CanPush = requires(const T& value) { Value<T>::Push(nullptr, value); };
template <class T>
concept CanGet = requires {
    { Value<T>::Get(nullptr, 1) } -> std::convertible_to<T>;
};

// One argument between the script stack and the call.
template <class A>
struct Argument {
    using Rules = detail::Argument<A>;
    using Plain = typename Rules::Plain;
    static constexpr bool isOut = Rules::isOut;
    // Classes come by pointer where the operation takes a reference, without a copy.
    static constexpr bool isObject = std::is_reference_v<A> && !isOut && std::is_class_v<Plain> &&
                                     detail::KindOf<Plain>() == Type::Kind::Class && vectorKind<Plain> < 0;
    using Held = std::conditional_t<isObject, std::remove_reference_t<A>*, Plain>;

    Held value;
    Argument(lua_State* state, int index) : value(Take(state, index)) {}
    static Held Take(lua_State* state, int index) {
        if constexpr (isOut)
            return Held();
        else if constexpr (isObject) {
            if (auto* object = GetPointer<std::remove_reference_t<A>>(state, index)) return object;
            ThrowNoObject(state, index, detail::Describe<Plain>());
        } else
            return Get<Plain>(state, index);
    }
    A Pass() {
        if constexpr (isObject)
            return *value;
        else
            return static_cast<A>(value);
    }
    int GiveBack(lua_State* state) {
        if constexpr (isOut)
            return Push(state, value), 1;
        else
            return 0;
    }
};

template <class A>
constexpr bool CanCross() {
    if constexpr (std::is_void_v<A>)
        return true;
    else if constexpr (Argument<A>::isObject)
        return true;
    else if constexpr (Argument<A>::isOut)
        return CanPush<typename Argument<A>::Plain> && std::is_default_constructible_v<typename Argument<A>::Plain>;
    else
        return CanGet<typename Argument<A>::Plain>;
}
template <class R>
constexpr bool CanReturn() {
    if constexpr (std::is_void_v<R>)
        return true;
    else if constexpr (detail::Argument<R>::isObject)
        return CanPush<std::remove_reference_t<R>*>;
    else
        return CanPush<std::remove_cvref_t<R>>;
}

// One for all operations of a class with the same signature.
template <class F, class T, class R, class... A>
int RunOperation(lua_State* state, const BoundOperation& operation) {
    constexpr bool isMember = std::is_member_function_pointer_v<F>;
    F function;
    std::memcpy(&function, operation.function.data(), sizeof(function));
    T* self = nullptr;
    if constexpr (isMember) {
        self = GetPointer<T>(state, 1);
        if (!self) throw MissingObject(operation.fullName + " was called without its object");
    }
    return [&]<size_t... i>(std::index_sequence<i...>) {
        int place = isMember;
        std::tuple<Argument<A>...> held{Argument<A>(state, Argument<A>::isOut ? 0 : ++place)...};
        auto run = [&]() -> R {
            if constexpr (isMember)
                return (self->*function)(std::get<i>(held).Pass()...);
            else
                return function(std::get<i>(held).Pass()...);
        };
        int results = 0;
        if constexpr (std::is_void_v<R>)
            run();
        else if constexpr (detail::Argument<R>::isObject) {
            Push(state, &run());
            ++results;
        } else
            Push<std::remove_cvref_t<R>>(state, run()), ++results;
        ((results += std::get<i>(held).GiveBack(state)), ...);
        return results;
    }(std::index_sequence_for<A...>());
}

int RunUnsupported(lua_State* state, const BoundOperation& operation);

template <class T, class F, class R, class... A>
void Add(ClassBinding& binding, const char* name, F function) {
    BoundOperation& operation = binding.operations.emplace_back();
    operation.name = name;
    operation.isMember = std::is_member_function_pointer_v<F>;
    std::memcpy(operation.function.data(), &function, sizeof(function));
    if constexpr (CanReturn<R>() && (CanCross<A>() && ...)) {
        operation.run = RunOperation<F, T, R, A...>;
        size_t place = 0;
        (
            [&] {
                if constexpr (Argument<A>::isOut)
                    operation.givenBack.push_back(place);
                else if constexpr (Argument<A>::isObject)
                    operation.takes.push_back(
                        {Kind::Object, false, 0, &detail::Describe<typename Argument<A>::Plain>()});
                else
                    operation.takes.push_back(Value<typename Argument<A>::Plain>::KindOf());
                ++place;
            }(),
            ...);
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
    constexpr bool isPart = std::is_class_v<M> && detail::KindOf<M>() == Type::Kind::Class && vectorKind<M> < 0;
    // A struct inside an object can be changed in place.
    if constexpr (isPart) {
        if (!field.isStatic) return PushPart(state, 1, place, detail::Describe<M>());
    }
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
    if constexpr (CanPush<Plain>) field.read = ReadField<Plain>;
    if constexpr (CanGet<Plain> && !std::is_const_v<M> && std::is_copy_assignable_v<Plain>)
        field.write = WriteField<Plain>;
    if (field.read || field.write) binding.fields.push_back(std::move(field));
}
template <class T, class M>
    requires(!std::is_function_v<M>)
void AddMember(ClassBinding& binding, const char* name, M T::*pointer) {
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
    [[maybe_unused]] int added[] = {0, (AddMember<T>(binding, D::name, D::pointer), 0)...};  // as in Type.inl
}
template <class T>
void AddMembers(ClassBinding& binding) {
    AddMembers<T>(
        binding, boost::describe::describe_members<T, boost::describe::mod_public | boost::describe::mod_any_member>());
}

// Scripts look up members of the first base there; those of others join the class itself.
template <template <class...> class List, class First, class... Others>
void AddBases(ClassBinding& binding, List<First, Others...>);
template <template <class...> class List>
void AddBases(ClassBinding&, List<>) {}

void BindEnum(const Type& type, const std::string& name);

}  // namespace script

// Under its registered name, or another. A second time does nothing. `addMore` may add functions that take the object
// first: `door:Paint(red)` then calls Paint(door, red).
template <class T>
void BindClass(const std::string& name = {}, void (*addMore)(script::ClassBinding& binding) = nullptr) {
    script::ClassBinding binding{detail::Describe<T>()};
    if (binding.IsBound()) return;
    script::AddMembers<T>(binding);
    if (addMore) addMore(binding);
    script::AddBases(binding, boost::describe::describe_bases<T, boost::describe::mod_public>());
    binding.Finish(name);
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
