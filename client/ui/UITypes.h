#pragma once

namespace client {

// Registers this folder's components and start-up steps; called once, at start-up.
void RegisterUITypes();

// Called by RegisterUITypes; each is defined in the subfolder of that name.
void RegisterDisplayTypes();
void RegisterModelTypes();
void RegisterTouchTypes();

}  // namespace client
