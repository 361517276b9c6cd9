// Offers a creature's operations to scripts, which address creatures by their lookup ids:
//
//     struct Poses : Creature {
//         BOOST_DESCRIBE_CLASS(Poses, (), (SetAnimatorPose, (void(int, int))SwitchToAnimator), (), ())
//     };
//     AddCreatureOperations<Poses>(binding);
//
//     Lua.EntityInterface.Creature_SetAnimatorPose(id, 3, true)
//
// Such a list may add static functions that take the creature first, and fields: Creature_width(id) reads one,
// Creature_width_set(id, 2) writes it. An id whose creature is gone is an error.
#pragma once

#include "client/entity/creature/Creature.h"
#include "engine/lua/ScriptClass.h"

namespace client {

namespace detail {

Creature& CreatureFor(lua_State* state, const script::BoundOperation& operation);

template <class F, class R, class... A>
struct CreatureCall {
    F function;
    Creature& creature;
    static R Run(const void* call, A... arguments) {
        const auto& [function, creature] = *static_cast<const CreatureCall*>(call);
        return std::invoke(function, creature, std::forward<A>(arguments)...);
    }
};

template <class F, class R, class... A>
int RunOnCreature(lua_State* state, const script::BoundOperation& operation) {
    F function;
    std::memcpy(&function, operation.function.data(), sizeof(function));
    const CreatureCall<F, R, A...> call{function, CreatureFor(state, operation)};
    return script::Answer<R, A...>(state, 1, call.Run, &call);
}

template <class F, class R, class... A>
void AddCreatureOperation(script::ClassBinding& binding, const std::string& name, F function) {
    script::BoundOperation& operation = binding.operations.emplace_back();
    operation.name = "Creature_" + name;
    operation.run = RunOnCreature<F, R, A...>;
    std::memcpy(operation.function.data(), &function, sizeof(function));
    script::AddParameters(operation, {script::Value<int>::KindOf(), script::ParameterOf<A>()...});
}

// Those with a form that was chosen belong to the list by their type.
template <class T, class R, class... A>
void AddCreatureOperation(script::ClassBinding& binding, const char* name, R (T::*function)(A...)) {
    using Function = R (Creature::*)(A...);
    AddCreatureOperation<Function, R, A...>(binding, std::string(name), static_cast<Function>(function));
}
template <class T, class R, class... A>
void AddCreatureOperation(script::ClassBinding& binding, const char* name, R (T::*function)(A...) const) {
    using Function = R (Creature::*)(A...) const;
    AddCreatureOperation<Function, R, A...>(binding, std::string(name), static_cast<Function>(function));
}
template <class C, class R, class... A>
void AddCreatureOperation(script::ClassBinding& binding, const char* name, R (*function)(C&, A...)) {
    AddCreatureOperation<decltype(function), R, A...>(binding, std::string(name), function);
}

// A plain field gets a twin that writes it.
template <class M>
struct FieldWriter {
    M Creature::*field;
    M operator()(Creature& creature, M value) const { return creature.*field = value; }
};
template <class T, class M>
    requires(!std::is_function_v<M>)
void AddCreatureOperation(script::ClassBinding& binding, const char* name, M T::*field) {
    using Field = M Creature::*;
    AddCreatureOperation<Field, M>(binding, std::string(name), static_cast<Field>(field));
    AddCreatureOperation<FieldWriter<M>, M, M>(binding, std::string(name) + "_set", {field});
}

template <auto setter, class V>
V SetAndAnswer(Creature& creature, V value) {
    std::invoke(setter, creature, value);
    return value;
}

}  // namespace detail

// For a value that an operation writes. Scripts get back what they gave, not what the creature made of it.
template <auto setter>
void AddCreatureSetter(script::ClassBinding& binding, const std::string& property) {
    const auto add = [&]<class T, class V>(void (T::*)(V)) {
        detail::AddCreatureOperation(binding, (property + "_set").c_str(), &detail::SetAndAnswer<setter, V>);
    };
    add(setter);
}

template <class List>
void AddCreatureOperations(script::ClassBinding& binding) {
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<List, mod_public | mod_any_member>>(
        [&](auto each) { detail::AddCreatureOperation(binding, each.name, each.pointer); });
}

}  // namespace client
