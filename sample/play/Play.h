// What the sample adds to the client for its own scripts.
#pragma once

namespace sample {

// Registers the classes that the sample's scripts know by name. Call it once, after `InstallClient`.
void InstallPlay();

}  // namespace sample
