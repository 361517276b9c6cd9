#pragma once

namespace client {

// Registers this folder's components and switches. Called once at start-up.
void RegisterShadowTypes();

}  // namespace client
