#pragma once

namespace client {

// Registers the component types of this folder. Call it once at start-up.
void RegisterAssetTypes();

}  // namespace client
