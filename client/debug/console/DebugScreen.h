// Creates what must exist before any bundle is loaded: the corner that opens the debug console, and the error box.
#pragma once

namespace client {

void CreateDebugScreen();

}  // namespace client
