#pragma once

namespace client {

// The classes of this room, for templates, scenes and scripts.
void RegisterHUDTypes();

}  // namespace client
