// Reports what C++ offers to scripts, for tools that check them:
//
//     script::KindOfMember(TypeOf<Door>(), "Open")          "operation"
//     script::OperationTakes(TypeOf<Door>(), "Open", 1)     true
#pragma once

#include "engine/core/Type.h"

namespace engine::script {

// Returns how scripts see a member: "operation", "property r", "property rw", "static property r", "static property
// rw", or "event" if they can listen to it. Returns "" if they can't use it.
std::string KindOfMember(const Type& type, std::string_view name);
// Whether an overload of the operation takes this number of arguments, without the object itself.
bool OperationTakes(const Type& type, std::string_view name, size_t arguments);

}  // namespace engine::script
