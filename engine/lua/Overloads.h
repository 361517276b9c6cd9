// Chooses between operations of the same name by the arguments of a script's call.
#pragma once

#include "engine/lua/ScriptClass.h"

namespace engine::script {

// Returns the overload that fits best, the first of equals; null if none takes these arguments.
const BoundOperation* Choose(lua_State* state, const std::vector<BoundOperation>& forms);
// Returns whether the first value on the stack probably isn't an argument, because the other values alone fit the
// operation's parameters better.
bool FitsBetterWithoutFirst(lua_State* state, const BoundOperation& operation);
// Returns whether a call with this number of arguments passes nil for each out parameter.
bool HasNilsForResults(const BoundOperation& operation, int given);
// Removes overloads that scripts can't tell from an earlier one, such as int and uint.
void DropTwins(std::vector<BoundOperation>& forms);

}  // namespace engine::script
