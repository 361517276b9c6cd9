// Registers the types of this module by name, for templates and scripts.
#pragma once

namespace engine {

// Registers the types. Works without a graphics device. Called by InstallInterface.
void RegisterInterfaceTypes();

}  // namespace engine
