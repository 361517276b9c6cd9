// What the host offers to scripts, for whoever checks it:
//
//     script::KindOfMember(TypeOf<Door>(), "Open")          "operation"
//     script::OperationTakes(TypeOf<Door>(), "Open", 1)     true
#pragma once

#include "engine/core/Type.h"

namespace engine::script {

// How scripts find a member: "operation", "property r", "property rw", "static property r", "static property rw", or
// "event" for what they can listen to. Empty when they don't.
std::string KindOfMember(const Type& type, std::string_view name);
// Whether one form of an operation can be called with so many, the object itself not counted.
bool OperationTakes(const Type& type, std::string_view name, size_t arguments);

}  // namespace engine::script
