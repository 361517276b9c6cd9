// Adds a function to the Lua table CS:
//
//     Export<1>("FindEntity", [](lua_State* state) { return PushFound(state, Get<int64_t>(state, 1)); });
//
// It takes exactly the given number of arguments, and returns how many results it has pushed.
#pragma once

#include "engine/lua/ScriptState.h"

namespace client {

using namespace engine;

void CheckArgumentCount(lua_State* state, int wanted);

template <int arguments, class F>
void Export(const std::string& name, F) {
    ScriptState::current().SetFunction("CS." + name, [](lua_State* state) {
        CheckArgumentCount(state, arguments);
        return F()(state);
    });
}

}  // namespace client
