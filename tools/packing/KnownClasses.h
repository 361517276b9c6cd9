// Registers everything that content may name: the classes of the engine and the client with their fields, the parts of
// scenes, and the built-in shaders.
#pragma once

namespace packing {

void KnowClasses();

}  // namespace packing
