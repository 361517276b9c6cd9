// The texts of the errors that scripts get for unsuitable arguments and assigned values. They count arguments as the
// script's author wrote them, whether `door:Open(90)` or `door.Open(door, 90)`.
#pragma once

#include "engine/lua/ScriptClass.h"

namespace engine::script {

// The overloads of one operation of a class.
struct Forms {
    const Type* owner;
    std::vector<BoundOperation> list;
};

// Whether the operation takes an object of its class before its other arguments: members do, and so do functions that
// were added to the class, such as Paint(door, red).
bool TakesObjectFirst(const BoundOperation& operation, const Type& owner);
// Whether the value at this index of the stack is an object of the class.
bool HasOwnObject(lua_State* state, const Type& owner, int place = 1);

[[noreturn]] void ThrowWrongCount(lua_State* state, const BoundOperation& operation, const Type& owner);
[[noreturn]] void ThrowNoForm(lua_State* state, const Forms& forms);
void PushCallError(lua_State* state, const BoundOperation& operation, const Type& owner, const std::exception& error);
void PushFieldError(lua_State* state, const BoundField& field, const std::exception& error);

}  // namespace engine::script
