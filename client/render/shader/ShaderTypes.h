#pragma once

namespace client {

// Makes this folder's types and switches known; once, at start-up.
void RegisterShaderTypes();

}  // namespace client
