// What a script's author reads when a call or an assignment doesn't fit: counted as he wrote it, `door:Open(90)` or
// `door.Open(door, 90)`.
#pragma once

#include "engine/lua/ScriptClass.h"

namespace engine::script {

// All operations of one name that a class has.
struct Forms {
    const Type* owner;
    std::vector<BoundOperation> list;
};

// Also functions that were added to a class and take its object first.
bool TakesObjectFirst(const BoundOperation& operation, const Type& owner);
// Whether the first value on the stack is an object of the class.
bool HasOwnObject(lua_State* state, const Type& owner, int place = 1);

[[noreturn]] void ThrowWrongCount(lua_State* state, const BoundOperation& operation, const Type& owner);
[[noreturn]] void ThrowNoForm(lua_State* state, const Forms& forms);
void PushCallError(lua_State* state, const BoundOperation& operation, const Type& owner, const std::exception& error);
void PushFieldError(lua_State* state, const BoundField& field, const std::exception& error);

}  // namespace engine::script
