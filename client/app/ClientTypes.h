#pragma once

namespace client {

// Makes the components of the whole client known; once, before the first scene.
void RegisterClientTypes();

}  // namespace client
