#pragma once

namespace client {

// Makes this folder's components known; once, at start-up.
void RegisterDebugTypes();

// Its parts, each in the folder of that name.
void RegisterDemoTypes();
void RegisterPreviewTypes();

}  // namespace client
