#pragma once

namespace engine {

// Registers the components and value types of this module by their names.
void RegisterRenderTypes();

}  // namespace engine
