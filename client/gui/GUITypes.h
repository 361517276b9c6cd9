#pragma once

namespace client {

// Makes this folder's classes known; once, at start-up.
void RegisterGUITypes();
// And lets scripts use them.
void BindGUIClasses();

}  // namespace client
