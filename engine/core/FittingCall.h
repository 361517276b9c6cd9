// Calls that content asks for by name, with whatever an event brings. Of the forms that an operation has, the one answers
// that takes these arguments by their kinds:
//
//     CallFitting({&lamp}, "Dim", {0.5f}, true);      // Dim(float); else Dim(), which a slider can ring, too
//
// Where a component is wanted, an object gives the one that it has; where an object is wanted, a component gives its own.
#pragma once

#include "engine/core/Type.h"

namespace engine {

// The first of `any` that has such a form. `mayLeaveOut`: else the first that takes nothing. False when none has the
// operation; one that can't take the arguments throws.
bool CallFitting(const std::vector<Object*>& any, std::string_view operation, const Variant::List& arguments,
                 bool mayLeaveOut);

}  // namespace engine
