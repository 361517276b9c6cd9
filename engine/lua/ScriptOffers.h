// What scripts may use is said once, beside the class's registration, and bound anew whenever scripts start:
//
//     Register<Door>("Game.Door");
//     OfferToScripts<Door>();               // BindClass<Door>()
//     OfferToScripts(BindMessages);         // or anything else that the new state needs
//
//     for (ScriptOffer bind : ScriptOffers()) bind();         // the host of the scripts
#pragma once

#include "engine/lua/ScriptClass.h"

namespace engine {

using ScriptOffer = void (*)();

// Kept once each, in the order in which they came.
void OfferToScripts(ScriptOffer bind);
const std::vector<ScriptOffer>& ScriptOffers();

template <class T>
void OfferToScripts() {
    OfferToScripts([] { BindClass<T>(); });
}

}  // namespace engine
