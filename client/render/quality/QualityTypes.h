#pragma once

namespace client {

// Makes this folder's components known; once, at start-up.
void RegisterQualityTypes();
// And those of all rooms of rendering.
void RegisterRenderingTypes();

}  // namespace client
