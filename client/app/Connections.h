// Connects the hooks of lower modules to the higher modules that implement them. `InstallClient` calls it once. Tests
// that create only some modules call it, too, if these need to reach each other.
#pragma once

namespace client {

void ConnectModules();

}  // namespace client
