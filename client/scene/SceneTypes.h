#pragma once

namespace client {

// Registers this folder's components and start-up steps. Called once at start-up.
void RegisterSceneTypes();

}  // namespace client
