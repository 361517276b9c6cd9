// Calls an operation that content names, with whatever arguments an event brings. Of several overloads, the one is
// called that accepts these kinds of arguments:
//
//     CallFitting({&lamp}, "Dim", {0.5f}, true);      // Dim(float), or Dim() if there is no such overload
//
// If a parameter takes a component and an object is given, the object's component is passed; if it takes an object and
// a component is given, the component's object is passed.
#pragma once

#include "engine/core/Type.h"

namespace engine {

// Calls the operation on the first object of `any` that has a fitting overload. With `mayLeaveOut`, an overload without
// parameters is the second choice. Returns false if no object has the operation; throws if it can't take the arguments.
bool CallFitting(const std::vector<Object*>& any, std::string_view operation, const Variant::List& arguments,
                 bool mayLeaveOut);

}  // namespace engine
