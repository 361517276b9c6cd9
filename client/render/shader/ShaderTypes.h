#pragma once

namespace client {

// Registers this folder's types and the quality option for the level of shader detail. Called once at start-up.
void RegisterShaderTypes();

}  // namespace client
