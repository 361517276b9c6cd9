#pragma once

namespace client {

// Makes this folder's components and start-up steps known; once, at start-up.
void RegisterUITypes();

}  // namespace client
