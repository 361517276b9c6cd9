#pragma once

namespace client {

// Registers this folder's components and the quality option for the type of shadows. Called once at start-up.
void RegisterShadowTypes();

}  // namespace client
