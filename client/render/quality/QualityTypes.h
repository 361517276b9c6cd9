#pragma once

namespace client {

// Registers this folder's components. Called once at start-up.
void RegisterQualityTypes();
// Registers the components of all folders of `client/render`.
void RegisterRenderingTypes();

}  // namespace client
