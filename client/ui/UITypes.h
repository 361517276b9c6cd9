#pragma once

namespace client {

// Registers this folder's components and start-up steps; called once, at start-up.
void RegisterUITypes();

// Called by RegisterUITypes. Each function registers the types of one subfolder.
void RegisterDisplayTypes();
void RegisterModelTypes();
void RegisterTouchTypes();

}  // namespace client
