// Visits the entries of a script's table whose keys are numbers. Neighbouring keys mostly follow each other. The
// callback may change the table.
//
//     WalkNumbers(prices, [&](int key, lua_State* state, int place) { Price(key, script::Get<float>(state, place)); });
//
// Any other key throws BadArgument, after the entries before it were visited.
#pragma once

#include "engine/lua/ScriptHandle.h"

namespace engine {

void WalkNumbers(const ScriptTable& table, const std::function<void(int key, lua_State* state, int place)>& entry);

}  // namespace engine
