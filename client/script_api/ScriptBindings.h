// What the host offers to scripts, beyond what `engine/lua` does by itself.
#pragma once

namespace client {

// In two halves, since one would be felt in its frame.
void BindHostClasses();
void BindGameClasses();

extern const char* const baseScript;

}  // namespace client
