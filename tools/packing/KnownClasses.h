// The classes of engine and client with their fields, the parts of scenes and the shaders of the program itself: what
// content may name.
#pragma once

namespace packing {

void KnowClasses();

}  // namespace packing
