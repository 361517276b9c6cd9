// Calls from scripts into C++ code, and C++ functions as values in scripts:
//
//     scripts.Set("Ring", Delegate<int(std::string)>([](std::string name) { return Ring(name); }));
//     local rung = Ring("north")      door.onOpen(90)      door.onOpen = other.onOpen
//
// A script function that was passed to C++ comes back as the same function.
#pragma once

#include "engine/lua/ScriptLists.h"

namespace engine::script {

// One argument on its way from the script stack to the call.
template <class A>
struct Argument {
    using Rules = detail::Argument<A>;
    using Plain = typename Rules::Plain;
    static constexpr bool isOut = Rules::isOut;
    // An object is passed by pointer if the operation takes a reference, which avoids a copy.
    static constexpr bool isObject = std::is_reference_v<A> && !isOut && std::is_class_v<Plain> &&
                                     detail::KindOf<Plain>() == Type::Kind::Class && vectorKind<Plain> < 0;
    using Held = std::conditional_t<isObject, std::remove_reference_t<A>*, Plain>;

    Held value;
    Argument(lua_State* state, int index) : value(Take(state, index)) {}
    // Reads the argument from the stack. Only the code for numbers is inlined, for speed; that for other types isn't,
    // which keeps the program small.
    static Held Take(lua_State* state, int index) {
        if constexpr (std::is_arithmetic_v<Held> || isOut)
            return TakeNow(state, index);
        else
            return TakeApart(state, index);
    }
    [[gnu::noinline]] static Held TakeApart(lua_State* state, int index) { return TakeNow(state, index); }
    static Held TakeNow(lua_State* state, int index) {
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
        if constexpr (isOut) Push(state, value);
        return isOut;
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

// Calls the function with the arguments behind `place` on the stack, pushes the results and returns their number. All
// functions with the same signature share this code, whatever their class: compiling it is the main cost of a binding.
template <class R, class... A>
[[gnu::noinline]] int Answer(lua_State* state, int place, R (*call)(const void* function, A... arguments),
                             const void* function) {
    return [&]<size_t... i>(std::index_sequence<i...>) {
        std::tuple<Argument<A>...> held{Argument<A>(state, Argument<A>::isOut ? 0 : ++place)...};
        int results = 0;
        if constexpr (std::is_void_v<R>) {
            call(function, std::get<i>(held).Pass()...);
        } else {
            results = 1;
            if constexpr (detail::Argument<R>::isObject)
                Push(state, &call(function, std::get<i>(held).Pass()...));
            else
                Push<std::remove_cvref_t<R>>(state, call(function, std::get<i>(held).Pass()...));
        }
        ((results += std::get<i>(held).GiveBack(state)), ...);
        return results;
    }(std::index_sequence_for<A...>());
}

// ---- functions as values

using RunHeld = int (*)(lua_State* state, const void* function);
void PushHostFunction(lua_State* state, std::shared_ptr<void> function, RunHeld run);
// Returns the C++ function that PushHostFunction has pushed with the same `run`, and thus with the same signature; null
// for any other value.
std::shared_ptr<void> GetHostFunction(lua_State* state, int index, RunHeld run);
void PushCallback(lua_State* state, const ScriptFunction& function, const ScriptHandle& self);

template <class Signature>
struct Callback;

template <class R, class... A>
struct Value<Delegate<R(A...)>> {
    using Function = Delegate<R(A...)>;
    static R Call(const void* function, A... arguments) {
        return (*static_cast<const Function*>(function))(std::forward<A>(arguments)...);
    }
    static int Run(lua_State* state, const void* function) { return Answer<R, A...>(state, 0, Call, function); }

    static Kind KindOf() { return {Kind::Function, true}; }
    static void Push(lua_State* state, const Function& function)
        requires(CanReturn<R>() && (CanCross<A>() && ...))
    {
        if (!function) return PushNil(state);
        if (auto* own = function.template HeldAs<Callback<R(A...)>>())
            PushCallback(state, own->function, own->self);
        else
            PushHostFunction(state, std::make_shared<Function>(function), Run);
    }
    static Function Get(lua_State* state, int index) {
        if constexpr (CanReturn<R>() && (CanCross<A>() && ...))
            if (auto own = GetHostFunction(state, index, Run)) return *static_cast<const Function*>(own.get());
        auto [function, self] = GetCallback(state, index);
        return function.template As<R(A...)>(self);
    }
};

template <class R, class... A>
struct Value<std::function<R(A...)>> {
    using Held = Value<Delegate<R(A...)>>;
    static Kind KindOf() { return Held::KindOf(); }
    static void Push(lua_State* state, const std::function<R(A...)>& function)
        requires(CanReturn<R>() && (CanCross<A>() && ...))
    {
        Held::Push(state, function);
    }
    static std::function<R(A...)> Get(lua_State* state, int index) {
        Delegate<R(A...)> function = Held::Get(state, index);
        if (!function) return nullptr;
        return function;
    }
};

}  // namespace engine::script
