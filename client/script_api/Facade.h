// Combines several static classes into one script table, so that a facade with many operations can be split:
//
//     Register<GameInterface>("Lua.GameInterface");
//     BindFacade<GameInterface, GameTargets, GameSounds>();          // Lua.GameInterface.SoundManager_StopBgMusic()
#pragma once

#include "engine/lua/ScriptClass.h"

namespace client {

template <class Facade, class... Families>
void BindFacade(void (*addMore)(script::ClassBinding& binding) = nullptr) {
    static void (*more)(script::ClassBinding&) = addMore;
    BindClass<Facade>({}, [](script::ClassBinding& binding) {
        (script::AddMembers<Families>(binding), ...);
        if (more) more(binding);
    });
}

}  // namespace client
