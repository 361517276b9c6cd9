// Lists what scripts may use. Each class is added once, where it is registered; whenever scripts start, everything on
// the list is bound:
//
//     Register<Door>("Game.Door");
//     OfferToScripts<Door>();               // BindClass<Door>()
//     OfferToScripts(BindMessages);         // or anything else that the new state needs
//
//     for (ScriptOffer bind : ScriptOffers()) bind();         // done by the code that starts the scripts
#pragma once

#include "engine/lua/ScriptClass.h"

namespace engine {

using ScriptOffer = void (*)();

// Adds a function that is called whenever scripts start, after those added before. Adding it again has no effect.
void OfferToScripts(ScriptOffer bind);
const std::vector<ScriptOffer>& ScriptOffers();

template <class T>
void OfferToScripts() {
    OfferToScripts([] { BindClass<T>(); });
}

namespace script {

namespace detail {
template <auto question, class Function = decltype(question)>
struct Question;
template <auto question, class R>
struct Question<question, R (*)()> {
    static constexpr bool isStatic = true;
    static R Ask(void*) { return question(); }
};
template <auto question, class R, class T>
struct Question<question, R (T::*)() const> {
    static constexpr bool isStatic = false;
    static R Ask(void* object) { return (static_cast<const T*>(object)->*question)(); }
};
}  // namespace detail

// Lets scripts read the result of a function like a field: `asset.gameObject`, or `Game.Sky.Instance` for a static one.
//
//     OfferToScripts([] {
//         BindClass<Sky>({}, [](script::ClassBinding& sky) { script::AddProperty<&Sky::Instance>(sky, "Instance"); });
//     });
template <auto question>
void AddProperty(ClassBinding& binding, const char* name) {
    using Asked = detail::Question<question>;
    BoundField field{name, "", Asked::isStatic, &binding.type, 0};
    field.read = [](lua_State* state, const BoundField&, void* object) {
        using Answer = decltype(Asked::Ask(object));
        using Plain = std::remove_cvref_t<Answer>;
        if constexpr (std::is_reference_v<Answer> && !std::is_same_v<Plain, std::string>)
            Push(state, &Asked::Ask(object));
        else
            Push<Plain>(state, Asked::Ask(object));
    };
    binding.fields.push_back(std::move(field));
}

}  // namespace script

}  // namespace engine
