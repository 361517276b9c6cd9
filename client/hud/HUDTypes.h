#pragma once

namespace client {

// Registers this folder's classes for templates, scenes and scripts.
void RegisterHUDTypes();

}  // namespace client
