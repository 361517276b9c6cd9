// Registers the classes of creatures under the names that the pools and the factory use.
#pragma once

namespace client {
void RegisterKindTypes();
}
