// Registers the types of this module by name, for templates and scripts.
#pragma once

namespace engine {

// Needs no device. Called by InstallInterface.
void RegisterInterfaceTypes();

}  // namespace engine
