// Everything on screens by its name, for templates and scripts.
#pragma once

namespace engine {

// Needs no device. InstallInterface calls it.
void RegisterInterfaceTypes();

}  // namespace engine
