// What has to be there before any bundle: the corner that opens the debug console, and the box for errors.
#pragma once

namespace client {

void CreateDebugScreen();

}  // namespace client
