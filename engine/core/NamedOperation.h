// Registers an operation that content calls by its name, without listing it in the description of the class:
//
//     Register<Lamp>("Game.Lamp");
//     AddOperation<&Lamp::Dim>("Dim");
//     AddOperation<&SetPower>("SetPower");            // void SetPower(Lamp& lamp, float watts)
//
// Scripts can call such an operation only by reflection.
#pragma once

#include "engine/core/Type.h"

namespace engine {

namespace detail {
// Adds the operation to the type and to all types derived from it, except where it exists already.
void AddNamed(const Type& type, const Operation& operation);

template <class T, class... A, class F>
Operation NamedOperation(const char* name, F) {
    Operation operation;
    operation.name = name;
    operation.declaredBy = &Describe<T>();
    operation.parameters = {InfoOf<A>()...};
    operation.result = &typeid(void);
    operation.call = [](const Operation&, void* object, Variant* arguments) {
        [&]<size_t... i>(std::index_sequence<i...>) {
            F()(*static_cast<T*>(object), arguments[i].template As<std::remove_cvref_t<A>>()...);
        }(std::index_sequence_for<A...>());
        return Variant();
    };
    return operation;
}

template <auto function, class Function = decltype(function)>
struct ToName;
template <auto function, class T, class... A>
struct ToName<function, void (*)(T&, A...)> {
    static void Add(const char* name) {
        auto call = [](T& object, auto&&... arguments) { function(object, arguments...); };
        AddNamed(Describe<T>(), NamedOperation<T, A...>(name, call));
    }
};
template <auto function, class T, class... A>
struct ToName<function, void (T::*)(A...)> {
    static void Add(const char* name) {
        auto call = [](T& object, auto&&... arguments) { (object.*function)(arguments...); };
        AddNamed(Describe<T>(), NamedOperation<T, A...>(name, call));
    }
};
}  // namespace detail

template <auto function>
void AddOperation(const char* name) {
    detail::ToName<function>::Add(name);
}

}  // namespace engine
