#pragma once

namespace client {

// Registers the components of this folder. Called once, at start-up.
void RegisterDebugTypes();

// Register the components of the subfolders.
void RegisterDemoTypes();
void RegisterPreviewTypes();

}  // namespace client
