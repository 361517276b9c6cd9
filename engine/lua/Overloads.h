// Of several operations with one name, the one that a script's call reaches: its arguments decide.
#pragma once

#include "engine/lua/ScriptClass.h"

namespace engine::script {

// The form that fits best, the first of equals. None when no form takes these arguments.
const BoundOperation* Choose(lua_State* state, const std::vector<BoundOperation>& forms);
// The first value is no argument: those behind it fit better alone, or nothing fits because of it.
bool FitsBetterWithoutFirst(lua_State* state, const BoundOperation& operation);
// Nil may stand for what is only given back.
bool HasNilsForResults(const BoundOperation& operation, int given);
// Forms that differ only in what scripts can't tell apart, such as int and uint: the first stands for all.
void DropTwins(std::vector<BoundOperation>& forms);

}  // namespace engine::script
