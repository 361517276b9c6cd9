#pragma once

namespace engine {

// The components and values of this room, by their names.
void RegisterRenderTypes();

}  // namespace engine
