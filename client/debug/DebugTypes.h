#pragma once

namespace client {

// Makes this folder's components known; once, at start-up.
void RegisterDebugTypes();

}  // namespace client
