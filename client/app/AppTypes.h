#pragma once

namespace client {

// Makes this folder's components known; once, at start-up.
void RegisterAppTypes();
// What scripts reach of the device and of the desktop.
void BindAppClasses();

}  // namespace client
