// Makes operations of creatures available to scripts, which address a creature by its lookup id:
//
//     struct Poses : Creature {
//         BOOST_DESCRIBE_CLASS(Poses, (), (SetAnimatorPose, (void(int, int))SwitchToAnimator), (), ())
//     };
//     AddCreatureOperations<Poses>(binding);
//
//     Lua.EntityInterface.Creature_SetAnimatorPose(id, 3, true)
//
// Such a list may also contain static functions that take the creature first, and fields: Creature_width(id) reads a
// field, Creature_width_set(id, 2) writes it. A call throws if the creature no longer exists.
//
// Operations of a creature's module are listed in a struct derived from the module. Scripts call them like the
// creature's own. A const operation doesn't create the module if the creature has none:
//
//     struct SignOperations : HUDModule {
//         BOOST_DESCRIBE_CLASS(SignOperations, (), (SetTaskIcon, IsChatDialogue), (), ())
//     };
//     AddCreatureOperations<SignOperations, HUDModule>(binding);
//
//     Lua.EntityInterface.Creature_SetTaskIcon(id, 1)
#pragma once

#include "client/entity/creature/Creature.h"
#include "engine/lua/ScriptClass.h"

namespace client {

namespace detail {

// Finds the creature by its lookup id, the first argument of the call. Throws if the creature no longer exists.
Creature& CreatureFor(lua_State* state, const script::BoundOperation& operation);

// ---- a call from a script. F takes a creature and the arguments A, and returns an R.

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
    std::memcpy(&function, operation.function.data(), sizeof(function));  // stored there by AddCall
    const CreatureCall<F, R, A...> call{function, CreatureFor(state, operation)};
    constexpr int id = 1;  // Lua stack index of the creature's lookup id; the operation's arguments follow it
    return script::Answer<R, A...>(state, id, call.Run, &call);
}

template <class F, class R, class... A>
void AddCall(script::ClassBinding& binding, const std::string& name, F function) {
    script::BoundOperation& operation = binding.operations.emplace_back();
    operation.name = "Creature_" + name;
    operation.run = RunOnCreature<F, R, A...>;
    std::memcpy(operation.function.data(), &function, sizeof(function));
    script::AddParameters(operation, {script::Value<int>::KindOf(), script::ParameterOf<A>()...});
}

// ---- what a list may contain: operations of the creature, static functions of the list, and fields

// Adds an operation of Creature. If the list selects an overload by a cast, `operation` is a pointer to a member of the
// list's class; it is converted back here.
template <class T, class R, class... A>
void AddListed(script::ClassBinding& binding, const char* name, R (T::*operation)(A...)) {
    using OfCreature = R (Creature::*)(A...);
    AddCall<OfCreature, R, A...>(binding, name, static_cast<OfCreature>(operation));
}
template <class T, class R, class... A>
void AddListed(script::ClassBinding& binding, const char* name, R (T::*operation)(A...) const) {
    using OfCreature = R (Creature::*)(A...) const;
    AddCall<OfCreature, R, A...>(binding, name, static_cast<OfCreature>(operation));
}
template <class C, class R, class... A>
void AddListed(script::ClassBinding& binding, const char* name, R (*function)(C& creature, A...)) {
    AddCall<decltype(function), R, A...>(binding, name, function);
}

template <class M>
struct FieldWriter {
    M Creature::* field;
    M operator()(Creature& creature, M value) const { return creature.*field = value; }
};
template <class T, class M>
    requires(!std::is_function_v<M>)
void AddListed(script::ClassBinding& binding, const char* name, M T::* field) {
    using OfCreature = M Creature::*;
    AddCall<OfCreature, M>(binding, name, static_cast<OfCreature>(field));
    AddCall<FieldWriter<M>, M, M>(binding, std::string(name) + "_set", {field});
}

template <class Part, class R, class... A>
struct PartCall {
    R (Part::*operation)(A...);
    R operator()(Creature& creature, A... values) const {
        return (creature.Module<Part>()->*operation)(std::forward<A>(values)...);
    }
};
template <class Part, class R, class... A>
struct PartQuestion {
    R (Part::*question)(A...) const;
    R operator()(Creature& creature, A... values) const {
        return creature.AskModule(question, std::forward<A>(values)...);
    }
};
template <class Part, class T, class R, class... A>
void AddOfPart(script::ClassBinding& binding, const char* name, R (T::*operation)(A...)) {
    AddCall<PartCall<Part, R, A...>, R, A...>(binding, name, {static_cast<R (Part::*)(A...)>(operation)});
}
template <class Part, class T, class R, class... A>
void AddOfPart(script::ClassBinding& binding, const char* name, R (T::*question)(A...) const) {
    AddCall<PartQuestion<Part, R, A...>, R, A...>(binding, name, {static_cast<R (Part::*)(A...) const>(question)});
}
template <class Part, class C, class R, class... A>
void AddOfPart(script::ClassBinding& binding, const char* name, R (*function)(C& creature, A...)) {
    AddListed(binding, name, function);
}

template <auto setter, class V>
V SetAndAnswer(Creature& creature, V value) {
    std::invoke(setter, creature, value);
    return value;
}

}  // namespace detail

template <class List, class Owner = Creature>
void AddCreatureOperations(script::ClassBinding& binding) {
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<List, mod_public | mod_any_member>>([&](auto each) {
        if constexpr (std::is_same_v<Owner, Creature>)
            detail::AddListed(binding, each.name, each.pointer);
        else
            detail::AddOfPart<Owner>(binding, each.name, each.pointer);
    });
}

// Adds a setter such as Creature_MoveSpeed_set(id, 5). It returns the value that the script passed, even if the
// creature has changed it.
template <auto setter>
void AddCreatureSetter(script::ClassBinding& binding, const std::string& property) {
    const auto add = [&]<class T, class V>(void (T::*)(V)) {
        detail::AddListed(binding, (property + "_set").c_str(), &detail::SetAndAnswer<setter, V>);
    };
    add(setter);
}

}  // namespace client
