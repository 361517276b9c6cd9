#pragma once

namespace client {

// Registers this folder's classes; called by RegisterUITypes.
void RegisterSmallControls();

}  // namespace client
