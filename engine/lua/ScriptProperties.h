// Properties that scripts can also write, beside the read-only ones of ScriptOffers.h:
//
//     script::AddProperty<&Sky::Instance, &Sky::SetInstance>(sky, "Instance");
//
// Getters and setters may also be functions that take the object: +[](const Wolf& wolf) { return wolf.age(); }
#pragma once

#include "engine/lua/ScriptOffers.h"

namespace engine::script {

namespace detail {
template <auto question, class R, class T>
struct Question<question, R (*)(const T&)> {
    static constexpr bool isStatic = false;
    static R Ask(void* object) { return question(*static_cast<const T*>(object)); }
};

template <auto change, class Function = decltype(change)>
struct Change;
template <auto change, class A>
struct Change<change, void (*)(A)> {
    using Value = std::remove_cvref_t<A>;
    static void Make(void*, Value value) { change(std::move(value)); }
};
template <auto change, class T, class A>
struct Change<change, void (*)(T&, A)> {
    using Value = std::remove_cvref_t<A>;
    static void Make(void* object, Value value) { change(*static_cast<T*>(object), std::move(value)); }
};
template <auto change, class T, class A>
struct Change<change, void (T::*)(A)> {
    using Value = std::remove_cvref_t<A>;
    static void Make(void* object, Value value) { (static_cast<T*>(object)->*change)(std::move(value)); }
};
}  // namespace detail

// Adds a property that scripts can read and write. Getter and setter must take the bound class itself, not one of its
// base classes: the object's address isn't converted.
template <auto question, auto change>
void AddProperty(ClassBinding& binding, const char* name) {
    AddProperty<question>(binding, name);
    binding.fields.back().write = [](lua_State* state, const BoundField&, void* object) {
        using Changed = detail::Change<change>;
        Changed::Make(object, Get<typename Changed::Value>(state, -1));
    };
}

}  // namespace engine::script
