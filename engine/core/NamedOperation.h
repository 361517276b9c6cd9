// An operation that content calls by name, told where its class is registered instead of in the class's description:
//
//     Register<Lamp>("Game.Lamp");
//     AddOperation("Dim", &Lamp::Dim);
//     AddOperation<&SetPower>("SetPower");            // void SetPower(Lamp& lamp, float watts)
#pragma once

#include "engine/core/Type.h"

namespace engine {

namespace detail {
// Here and in what derives from the type; once.
void AddNamed(const Type& type, std::string_view name, size_t parameters, const std::function<void(Type& type)>& add);

template <auto function, class Function = decltype(function)>
struct FunctionOfObject;
template <auto function, class T, class... A>
struct FunctionOfObject<function, void (*)(T&, A...)> {
    using Owner = T;
    static constexpr size_t parameters = sizeof...(A);
    static Variant Call(const Operation&, void* object, Variant* arguments) {
        [&]<size_t... i>(std::index_sequence<i...>) {
            function(*static_cast<T*>(object), arguments[i].template As<std::remove_cvref_t<A>>()...);
        }(std::index_sequence_for<A...>());
        return {};
    }
    static void Add(Type& type, const char* name) {
        AddOperation(type, name, boost::describe::mod_public, {InfoOf<A>()...}, &typeid(void), {}, Call);
    }
};
}  // namespace detail

template <class T, class R, class... A>
void AddOperation(const char* name, R (T::*operation)(A...)) {
    detail::AddNamed(detail::Describe<T>(), name, sizeof...(A),
                     [&](Type& type) { detail::AddMember<T>(type, name, operation, boost::describe::mod_public); });
}

template <auto function>
void AddOperation(const char* name) {
    using Added = detail::FunctionOfObject<function>;
    detail::AddNamed(detail::Describe<typename Added::Owner>(), name, Added::parameters,
                     [&](Type& type) { Added::Add(type, name); });
}

}  // namespace engine
