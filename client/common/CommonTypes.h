#pragma once

namespace client {

// Registers this folder's components. Called once, at start-up.
void RegisterCommonTypes();

}  // namespace client
