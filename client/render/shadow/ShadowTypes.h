#pragma once

namespace client {

// Makes this folder's components and switches known; once, at start-up.
void RegisterShadowTypes();

}  // namespace client
