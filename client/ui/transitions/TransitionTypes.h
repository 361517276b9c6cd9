#pragma once

namespace client {

// Registers this folder's components and assets; called by RegisterUITypes.
void RegisterTransitionTypes();

}  // namespace client
