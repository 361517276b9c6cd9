#pragma once

namespace client {

// Registers this folder's types and switches. Called once at start-up.
void RegisterShaderTypes();

}  // namespace client
